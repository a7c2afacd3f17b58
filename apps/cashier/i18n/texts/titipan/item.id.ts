/**
 * Indonesian wording for the ready-in hours, which also types the other languages.
 */
export const texts = {
  'titipanItem.readyHours': 'Siap dalam',
  'titipanItem.readyHours.desc': 'Untuk janji di nota titipan',
  'titipanItem.hours': 'jam',
  'titipanItem.optionTpl': '{name} siap dalam',
  'titipanItem.asItem': 'Seperti biasa',
};
