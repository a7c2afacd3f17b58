/*
 * Explains in Chinese why a change to a membership was refused, one sentence per error code.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The membershipSold text sends staff to the transactions screen by name, so it has to follow that
 * screen's label.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.itemInvalid': '有些内容填写不正确。',
  'error.code.freezeNotAllowed': '此会籍不能停卡。',
  'error.code.freezeLength': '停卡天数不符合此会籍的规定。',
  'error.code.freezeOutside': '停卡须在会籍有效期内。',
  'error.code.freezeOverlaps': '这些日期已有停卡。',
  'error.code.membershipCancelled': '此会籍已取消。',
  'error.code.membershipDates': '结束日期早于开始日期。',
  'error.code.membershipOwned': '此会籍已有所属会员。',
  'error.code.membershipSold': '这个会员是在这里售出的，请在交易中退款。',
  'error.code.notAMembership': '这不是会籍方案。',
  'error.code.memberNoTaken': '该会员号已被他人使用。',
};
