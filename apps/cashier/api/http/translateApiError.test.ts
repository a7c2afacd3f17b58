/*
 * Feeds refusals, plain errors and unanswered requests through translateApiError and compares the
 * finished sentences. The texts come from the app's own dictionaries, so a changed wording or a
 * renamed key fails here too.
 */
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { ApiError, type ApiErrorBody, DisplayError } from './apiError';
import { markNoAnswer } from './errors';
import { type GetText, knownErrorCopy, translateApiError } from './translateApiError';

const t: GetText = (key, values) => translate(key, 'ID', values);
/**
 * The message holds no code, so a specific text can only have come from the body.
 */
const refusal = (body: ApiErrorBody) => new ApiError('api /v1/x: 422 refused', 422, body);

test.each<[unknown, string]>([
  [new DisplayError('Pilih meja dulu.'), 'Pilih meja dulu.'],
  [refusal({ error: 'shift_not_open' }), 'Buka shift dulu, ya.'],
  [
    refusal({ error: 'rental_unit_still_playing', units: ['B3', 'B4'] }),
    'Masih dipakai: B3, B4. Hentikan dulu, ya.',
  ],
  [
    refusal({
      error: 'debt_ceiling_exceeded',
      ceiling_minor: 100_000,
      open_sum_minor: 120_000,
      request_minor: 5_000,
    }),
    'Sisa batas utang Rp 0. Utang sekarang Rp 120.000, mau ditambah Rp 5.000, batasnya Rp 100.000.',
  ],
  [
    refusal({
      error: 'member_has_prepaid',
      prepaid_kind: 'paket',
      paket_sessions_left: 3,
      amount_minor: 150_000,
    }),
    'Member ini masih punya paket 3 sesi senilai Rp 150.000.',
  ],
  [
    refusal({ error: 'stored_value_void_not_allowed', reason: 'spent', spent: 25_000 }),
    'Rp 25.000 sudah dipakai, jadi tidak bisa dibatalkan. Uangnya tidak pernah diterima? Buka member ini, “Saldo”, “Tarik tunai”, dan jangan serahkan uangnya.',
  ],
  [
    refusal({ error: 'member_has_prepaid', prepaid_kind: 'lain' }),
    'Member ini masih punya layanan yang sudah dibayar.',
  ],
  [
    refusal({ error: 'titipan_edit_invalid', details: { reason: 'bags_invalid' } }),
    'Jumlah kantongnya belum benar.',
  ],
  [
    refusal({ error: 'rental_config_invalid', reason: 'duplicate_name', detail: { code: 'Biliar' } }),
    'Nama "Biliar" sudah dipakai.',
  ],
  [new Error('422 {"error":"order_not_open"}'), 'Bon ini sudah ditutup.'],
  [new Error('rental_unit_busy'), 'Unit ini sedang dipakai.'],
  [markNoAnswer(new ApiError('api /v1/x: timed out')), 'Server terlalu lama menjawab. Coba lagi, ya.'],
  [
    markNoAnswer(new ApiError('api /v1/x: connect ECONNREFUSED')),
    'Tidak ada koneksi ke server. Periksa internet, lalu coba lagi.',
  ],
  [refusal({ error: 'never_heard_of' }), 'Batal'],
  [undefined, 'Batal'],
])('%o reads "%s"', (error, text) => {
  // "common.cancel" is not the default fallback: "Batal" therefore shows that nothing matched and
  // that the caller's own key was used.
  expect(translateApiError(error, t, 'common.cancel')).toBe(text);
});

test('finds the code in a stored text, not in the path', () => {
  // "forbidden" has no underscore, so it is found only because it stands in brackets at the end of
  // the text.
  expect(knownErrorCopy('api /v1/x: 422 refused [forbidden]', t)).toBe('Akun ini tidak boleh melakukan itu.');
  // Cutting off the path leaves "500 refused", in which there is no code. Had the path stayed,
  // "order_not_open" would have matched and told the person that the bill is closed.
  expect(knownErrorCopy('api /v1/notes/order_not_open: 500 refused', t)).toBeNull();
});
