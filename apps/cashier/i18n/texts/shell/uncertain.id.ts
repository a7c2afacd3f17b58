export const texts = {
  'sync.unsure.titleTpl': '{n} perubahan belum pasti tercatat',
  'sync.unsure.bodyTpl': 'Buka {places}, lalu tekan “Pastikan”. Jangan diulang.',
  'sync.unsure.memberTpl': 'member {name}',
  'sync.unsure.bookingTpl': 'booking {name}',
};
