/**
 * English messages for refused spending and cash entries, keyed by error code. They hold no slots,
 * so each can be shown as it stands.
 */
export const texts = {
  'error.code.purposeMismatch': 'That doesn’t fit the way the cash moves. Choose another.',
  'error.code.personMissing': 'Choose or write down who it is first.',
  'error.code.supplierBillUnknown': 'That bill is no longer there. Choose another.',
  'error.code.reasonMissing': 'Write down the reason first, at least 3 letters.',
  'error.code.expenseAlreadyVoided': 'This expense has been voided already.',
};
