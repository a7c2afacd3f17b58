/*
 * Gives the Chinese wording for moving paper tickets into the till.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pindahan.id';

/**
 * A plain {n} with 张 is enough here, since Chinese nouns need no plural form. `same` reports a
 * number already stored, sameLine one typed twice in the same batch.
 */
export const texts: SameKeys<typeof id> = {
  'pindahan.pill': '旧单 {legacy}',
  'pindahan.title': '转入旧单',
  'pindahan.number': '旧单号',
  'pindahan.name': '顾客姓名',
  'pindahan.phone': '手机号',
  'pindahan.contents': '留了什么？',
  'pindahan.rest': '尚欠金额',
  'pindahan.hint': '录入本子上的单子，然后一次转入',
  'pindahan.save': '转入 {n} 张单子',
  'pindahan.saveNone': '请填写单号、姓名和尚欠金额',
  'pindahan.same': '单号已存在：{nota} {name}',
  'pindahan.sameLine': '单号与第 {n} 行相同：{name}',
  'pindahan.paidOff': '已付清，无需转入',
  'pindahan.day': '可取',
  'pindahan.delete': '删除第 {n} 行',
  'pindahan.moved': '{n} 张单子已在看板上。请把新单号写在袋子上。',
  'pindahan.queued': '{n} 张等待发送',
  'pindahan.refused': '{n} 张被拒绝',
  'pindahan.moved.on': '旧单 {legacy}，{day}转入',
};
