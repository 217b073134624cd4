#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/random_sample.h"
#include "app/rules/text_util.h"
#include "app/utils/log.h"
#include "engine/base/context.h"

// Numbers and texts as screens show them; see also app/rules/text_util.h.
namespace app::util {

// A large amount in short, 19万; with decimals 19.999万. Amounts are numbers or their texts.
std::string shortNumber(const Value& amount, bool decimals = false);

// The same in two parts: the number, and the word behind it or an empty text.
struct NumberAndUnit {
    std::string number, unit;
};
NumberAndUnit shortNumberParts(const Value& amount, bool decimals = false);

std::string shortNumberCombat(const Value& amount);  // 1,234,567; nothing is "0"

// Up to 16 digits in Chinese numerals, and in those of the present language.
std::string numberToString(std::string_view digits);
std::string numberToString2(std::string_view digits);

// The records of a collection, which the server sends as a list or as a map.
std::vector<Value> eachOf(const Value& records);

// So many different items of a list in random order.
template <class T>
std::vector<T> randomsample(std::vector<T> list, int count) {
    if (count < 0 || count > static_cast<int>(list.size())) log::print({"randomsample - error"});
    return rules::randomSample(std::move(list), count, *eng::context().random);
}

}  // namespace app::util
