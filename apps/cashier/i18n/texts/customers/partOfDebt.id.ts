export const texts = {
  'members.part.ofTpl': 'Dari {owed}',
  'members.part.doneTpl': 'Dari {owed}, sisa {rest}',
};
