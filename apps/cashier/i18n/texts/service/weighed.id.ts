/**
 * Indonesian weighing texts, from which the English and Chinese tables take their key type.
 */
export const texts = {
  'weighed.kgTpl': '{kg} kg',
  'weighed.bagsTpl': '{n} kantong: {parts} = {kg} kg',
  'weighed.leastTpl': 'dihitung {kg} kg',
  'weighed.first': 'Timbang, lalu ketik beratnya.',
  'weighed.nextBag': 'Kantong lain',
  'weighed.removeBagTpl': 'Hapus kantong {kg} kg',
};
