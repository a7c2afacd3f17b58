export const texts = {
  'preorderDate.title': 'Ganti tanggal siap',
  'preorderDate.save': 'Siap {day}',
  'preorderDate.done': '{nota} siap {day}',
};
