/**
 * Indonesian notices pointing to the server's inbox for unsent messages.
 */
export const texts = {
  'kept.sample': 'Ini usaha contoh: pesannya hanya ada di kotak pesan server.',
  'kept.server': 'Server ini belum mengirim pesan. Link-nya ada di kotak pesan server.',
};
