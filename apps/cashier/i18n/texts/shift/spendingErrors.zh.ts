/**
 * Chinese messages for refused spending entries; the minimum of 3 characters is fixed text.
 */
export const texts = {
  'error.code.purposeMismatch': '这个用途与现金的进出方向不符，请另选。',
  'error.code.personMissing': '请先选择或写下是谁。',
  'error.code.supplierBillUnknown': '这张账单已不存在，请另选。',
  'error.code.reasonMissing': '请先写明原因，至少 3 个字。',
  'error.code.expenseAlreadyVoided': '这笔费用已经作废。',
};
