/*
 * Chinese wording for refused recipe and production entries, keyed by error code and typed from
 * the Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './recipeRefusals.id';

/**
 * The limits, above 0 and 1% to 100%, are plain text here and must agree with the Indonesian
 * lines.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.recipeCycle': '这个原料本身就是用这个菜品做的。',
  'error.code.recipeUnitNotConvertible': '这个单位不适用于该原料。',
  'error.code.recipeQuantityInvalid': '请输入大于 0 的用量。',
  'error.code.recipeQuantityTooSmall': '用量太小了。',
  'error.code.recipeQuantityTooLarge': '用量太大了。',
  'error.code.recipeYieldInvalid': '可用部分须在 1% 到 100% 之间。',
  'error.code.itemInRecipe': '还有配方在用它，请先从配方中移除。',
  'error.code.productionWithoutRecipe': '请先填写配方，再记录制作。',
};
