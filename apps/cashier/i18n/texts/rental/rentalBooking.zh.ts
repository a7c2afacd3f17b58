/*
 * Chinese wording for bookings, deposits and bookings taken through an outside service, with the
 * same placeholder names as the English text.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalBooking.id';

/**
 * In elsewhereTpl the time comes before the unit's code, the reverse of English. That works
 * because values are matched by name, not by position, so reorder freely but never rename {name},
 * {code}, {time} or {amount}.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.booking.later': '预订以后的时间',
  'rental.booking.bookedTpl': '预订 {time}',
  'rental.booking.waitsTpl': '已到，{time} 开始',
  'rental.booking.waitTpl': '等到 {time}',
  'rental.booking.noShow': '未到',
  'rental.booking.others': '其他客人',
  'rental.booking.elsewhereTpl': '{name} 预订了 {time} 的 {code}，换到这里吗？',
  'rental.booking.startedTpl': '{code} 已为 {name} 开始',
  'rental.booking.howLong': '时长',
  'rental.booking.dp': '订金',
  'rental.booking.dpPaidTpl': '已付订金 {amount}',
  'rental.booking.dpAfterSaving': '请先保存，订金可以之后再补。',
  'rental.booking.unsureTpl': '尚不清楚 {name} 的预订（订金 {amount}）是否已保存。',
  'rental.booking.makeSure': '核实',
  'rental.booking.forget': '忽略',
  'rental.booking.from': '预订渠道',
  'rental.booking.direct': '本店',
  'rental.booking.ayo.ref': 'AYO 预订编号',
  'rental.booking.ayo.refTakenTpl': '{name} 已使用此编号。',
  'rental.booking.ayo.paid': '已在 AYO 支付',
  'rental.booking.ayo.enter': '填写金额',
  'rental.booking.ayo.restTpl': '余下 {amount} 在本店支付。',
  'rental.booking.waitingTpl': '{name} 已到，正在等 {code}',
};
