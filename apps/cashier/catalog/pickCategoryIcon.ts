import type { IconName } from '../kit/icons/I';

/** The first row that fits decides, so longer words stand before those they contain. */
const ICONS: readonly [RegExp, IconName][] = [
  [/^(semua|all|全部)$/, 'Layers'],
  [/paket|bundle|套餐/, 'Sparkles'],
  [/non[- ]?kopi|non[- ]?coffee/, 'CupSoda'],
  [/kopi|coffee|咖啡/, 'Coffee'],
  [/makan|nasi|sarapan|rice|食|timbang|weight/, 'Plate'],
  [/teh|juice|jus|minum|drink|饮/, 'CupSoda'],
  [/ice/, 'IceCream'],
  [/roti|bread|面包/, 'Croissant'],
  [/kue|cake|蛋糕/, 'Cake'],
  [/pastry|camilan|snack|cookie/, 'Cookie'],
  [/tambah|extra|add/, 'Plus'],
];

export function pickCategoryIcon(category: string): IconName {
  const name = category.toLowerCase();
  return ICONS.find(([pattern]) => pattern.test(name))?.[1] ?? 'Tag';
}
