export const texts = {
  'weighed.kgTpl': '{kg} kg',
  'weighed.bagsTpl': '{n} kantong: {parts} = {kg} kg',
  'weighed.leastTpl': 'dihitung {kg} kg',
};
