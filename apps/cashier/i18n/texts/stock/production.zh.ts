/*
 * Chinese wording for noting in-house production, its ingredient shortages and its undoing. Items
 * that cannot be noted are explained by a missing recipe or by stock that is not counted.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './production.id';

/**
 * The example in none uses “吐司成品” both as the new ingredient and inside the recipe, so the two
 * must stay identical. costPartTpl marks a cost as incomplete, while noCost covers one that is
 * unknown.
 */
export const texts: SameKeys<typeof id> = {
  'stock.place.production': '制作',
  'production.search': '查找自制原料',
  'production.loadFailed': '暂时读不到列表。',
  'production.recipeTpl': '{n} 种原料 · 一次做 {amount}',
  'production.none':
    '还没有自制原料。给糖浆、面团等原料填上配方吧。先做好再卖的，新建原料“吐司成品”并填上配方，再在吐司的配方里填 1 份“吐司成品”。',
  'production.others': '还不能记录',
  'production.noRecipe': '还没有配方',
  'production.untracked': '不计库存',
  'production.last': '最近制作',
  'production.hint': '选择刚做好的东西，原料会立刻从库存中扣减。',
  'production.costPartTpl': '{price} / {unit}，不完整',
  'production.noCost': '成本未知',
  'production.question': '做好了多少？',
  'production.batchesTpl': '{n} 倍配方',
  'production.save': '记录制作',
  'production.saveShortTpl': '记录，{name}缺 {amount}',
  'production.doneTpl': '已记录 {amount} {name}',
  'production.failed': '没有记录成功，请再试一次。',
  'production.shortTpl': '缺 {amount}',
  'production.leftTpl': '之后剩 {amount}',
  'production.note': '备注',
  'production.undo': '撤销',
  'production.undoneTpl': '已撤销{name}，原料已退回',
  'production.undoTitleTpl': '撤销 {amount} {name}？',
  'production.undoHint': '成品会从库存中减去，所有原料都会退回。',
};
