export const texts = {
  'tx.more.printSummary': 'Cetak ringkasan',
  'tx.toast.printing': 'Ringkasan dicetak',
};
