/*
 * Chinese wording for setting up prepaid hours, their validity and the hours they are limited to.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalKuota.id';

/**
 * The whole and wholeDesc texts belong together: the first names the strict rule, the second what
 * happens without it, so change them as a pair.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.kuota.title': '预付时长',
  'rental.kuota.sub': '会员一次购买，随时使用。',
  'rental.kuota.add': '预付时长',
  'rental.kuota.new': '新增预付时长',
  'rental.kuota.name': '名称，例如台球 10 小时',
  'rental.kuota.nameTaken': '该名称已被使用。',
  'rental.kuota.price': '价格',
  'rental.kuota.minutes': '包含',
  'rental.kuota.days': '{n} 天内有效',
  'rental.kuota.forever': '永久有效',
  'rental.kuota.limited': '仅限特定时段',
  'rental.kuota.whole': '仅当全程都在该时段内',
  'rental.kuota.wholeDesc': '否则时段外的时间照常付费',
  'rental.kuota.remove': '停止出售',
  'rental.kuota.kept': '会员已购买的时长仍可使用。',
};
