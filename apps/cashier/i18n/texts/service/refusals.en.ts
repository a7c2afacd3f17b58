export const texts = {
  'error.code.staffIsOwner': 'The owner always stays on the list. Switch off “Serves customers” instead.',
  'error.code.staffAccountTaken': '{name} already uses that account.',
};
