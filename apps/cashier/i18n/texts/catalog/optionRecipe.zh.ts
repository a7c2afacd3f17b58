/*
 * Chinese texts for what an option adds to, reduces in or leaves out of a recipe.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './optionRecipe.id';

/**
 * {n} needs no plural form here. The summary goes into {text}: three changes read “原料 · 3 项变化”.
 */
export const texts: SameKeys<typeof id> = {
  'recipe.option.lineTpl': '原料 · {text}',
  'recipe.option.noChange': '不变',
  'recipe.option.manyTpl': '{n} 项变化',
  'recipe.option.titleTpl': '{name}的原料',
  'recipe.option.hint': '客人选择这一项时，配方有什么变化？',
  'recipe.option.more': '增加',
  'recipe.option.less': '减少',
  'recipe.option.withoutTpl': '不放{name}',
  'recipe.option.removeTpl': '删除{name}的变化',
  'recipe.option.inDishTpl': '配方中 · {amount}',
  'recipe.option.there': '这一项已经设置过',
  'recipe.option.none': '不放',
  'recipe.option.moreTitle': '增加哪种原料？',
  'recipe.option.lessTitle': '减少哪种原料？',
  'recipe.option.noneTitle': '不放哪种原料？',
};
