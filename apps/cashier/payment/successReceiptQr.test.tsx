import type { Channel } from '@meradin/wire/session/otp';
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { Linking } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { upsertCachedCustomer } from '../api/customers/customersCache';
import { ApiError } from '../api/http/apiError';
import { getLists } from '../api/outbox/queue/lists';
import { receiptPageUrl, receiptTokenFor } from '../api/payment/receiptLinks';
import { renderInTill } from '../testing/renderInTill';
import { SuccessReceiptQr } from './SuccessReceiptQr';

const server = vi.hoisted(() => ({
  refusal: '',
  sent: [] as unknown[][],
  until: undefined as Promise<void> | undefined,
  isKept: false,
  ways: undefined as Channel[] | undefined,
}));
vi.mock('../api/session/me', async (original) => ({
  ...(await original<typeof import('../api/session/me')>()),
  useSendsBy: () => server.ways ?? ['whatsapp', 'email'],
}));
vi.mock('../api/payment/receipts', () => {
  const send = async (...message: unknown[]) => {
    await server.until;
    if (server.refusal) throw new ApiError('api', 422, { error: server.refusal });
    server.sent.push(message);
    return { to: String(message[1]), is_kept: server.isKept };
  };
  return { whatsappOrderReceipt: send, emailOrderReceipt: send };
});

beforeEach(() => {
  cleanup();
  Object.assign(server, { refusal: '', sent: [], until: undefined, isKept: false, ways: undefined });
});

const button = (name: string) => screen.findByRole<HTMLButtonElement>('button', { name });
async function open(orderId: string, customer?: { id: string; name: string }) {
  renderInTill(<SuccessReceiptQr variant="tablet" orderId={orderId} customer={customer} />);
  fireEvent.click(await button('Kirim'));
}
const type = async (label: string, value: string) =>
  fireEvent.change(await screen.findByLabelText(label), { target: { value } });
const isOff = async (name: string) => (await button(name)).getAttribute('aria-disabled') === 'true';

test('the link goes to the number or address that the guest gives', async () => {
  await open('order-1');
  await type('Nomor HP pelanggan', '0812-34-56');
  expect(await isOff('Kirim lewat WhatsApp')).toBe(true);
  await type('Nomor HP pelanggan', '0812 345 67');
  fireEvent.click(await button('Kirim lewat WhatsApp'));
  await screen.findByText('Terkirim ke 0812 345 67');

  fireEvent.click(await screen.findByRole('tab', { name: 'Email' }));
  await type('Email pelanggan', 'dewi@kopi');
  expect(await isOff('Kirim lewat email')).toBe(true);
  await type('Email pelanggan', ' dewi@kopi.test ');
  fireEvent.click(await button('Kirim lewat email'));
  await waitFor(() => expect(server.sent).toHaveLength(2));
  const token = receiptTokenFor('order-1');
  expect(server.sent).toEqual([
    ['order-1', '0812 345 67', token],
    ['order-1', 'dewi@kopi.test', token],
  ]);
});

test.each([
  ['wa_invalid_phone', 'Nomor ini tidak lengkap. Periksa lagi.'],
  ['something_new', 'Struk belum terkirim. Coba lagi.'],
])('a refusal as %s says what to do, and the number stays', async (code, text) => {
  server.refusal = code;
  await open('order-1');
  await type('Nomor HP pelanggan', '081234567');
  fireEvent.click(await button('Kirim lewat WhatsApp'));
  await screen.findByText(text);
  expect(await screen.findByLabelText('Nomor HP pelanggan')).toHaveProperty('value', '081234567');
});

test('a code that is shown is brought to the server once, whatever the order is called by then', async () => {
  const { rerender } = renderInTill(<SuccessReceiptQr variant="tablet" orderId="sale-local-1" />);
  rerender(<SuccessReceiptQr variant="tablet" orderId="order-2" />);
  const token = receiptTokenFor('sale-local-1');
  const links = () =>
    getLists().queue.filter((entry) => entry.kind === 'receiptLink' && entry.token === token);
  await waitFor(() => expect(links()).toHaveLength(1));
  expect(receiptTokenFor('order-2')).toBe(token);
});

test('a sale that the server doesn’t have can’t be sent yet', async () => {
  await open('sale-local-2');
  expect(await isOff('Menunggu koneksi')).toBe(true);
});

const dewi = { id: 'dewi', name: 'Dewi', phone: '+6281234567890', open_debt_amount_minor: 0 };
const chats = () => vi.spyOn(Linking, 'openURL').mockResolvedValue(true);

test.each([
  ['the number that was typed', dewi, '0813 1111 222', 'https://wa.me/628131111222?text='],
  ['a member’s number', dewi, '', 'https://wa.me/6281234567890?text='],
  ['whom the cashier picks there', undefined, '', 'https://wa.me/?text='],
])(
  'where the server sends nothing, the shop’s own WhatsApp writes to %s',
  async (_, customer, typed, chat) => {
    server.ways = [];
    upsertCachedCustomer(dewi as never);
    const opened = chats();
    await open('order-7', customer);
    expect(screen.queryByRole('tab', { name: 'Email' })).toBeNull();
    if (typed) await type('Nomor HP pelanggan', typed);
    fireEvent.click(await button('Buka WhatsApp'));
    await waitFor(() => expect(opened).toHaveBeenCalledOnce());
    const [link = ''] = opened.mock.lastCall ?? [];
    expect(link.startsWith(chat)).toBe(true);
    expect(decodeURIComponent(link)).toMatch(`Ini struk Anda: ${receiptPageUrl(receiptTokenFor('order-7'))}`);
    expect(server.sent).toEqual([]);
  },
);

test('a number that is cut short opens nobody’s chat, and one that the server couldn’t reach can be written to by hand', async () => {
  const opened = chats();
  server.refusal = 'wa_send_failed';
  await open('order-8');
  await type('Nomor HP pelanggan', '081234567');
  fireEvent.click(await button('Kirim lewat WhatsApp'));
  await screen.findByText('WhatsApp tidak menerima pesannya. Coba lagi.');
  await type('Nomor HP pelanggan', '0812');
  fireEvent.click(await button('Buka WhatsApp'));
  await screen.findByText('Nomor ini tidak lengkap. Periksa lagi.');
  expect(opened).not.toHaveBeenCalled();
  await type('Nomor HP pelanggan', '081234567');
  fireEvent.click(await button('Buka WhatsApp'));
  await waitFor(() => expect(opened).toHaveBeenCalledOnce());
});

test('a sample business says that nobody gets it', async () => {
  server.isKept = true;
  await open('order-9');
  await type('Nomor HP pelanggan', '081234567');
  fireEvent.click(await button('Kirim lewat WhatsApp'));
  await screen.findByText('Ini usaha contoh: pesannya hanya ada di kotak pesan server.');
  expect(screen.queryByText(/^Terkirim/)).toBeNull();
});

test('whoever closes the sheet meanwhile hears that the receipt didn’t go', async () => {
  let refuse = () => {};
  server.until = new Promise<void>((resolve) => {
    refuse = resolve;
  });
  server.refusal = 'email_send_failed';
  await open('order-10');
  fireEvent.click(await screen.findByRole('tab', { name: 'Email' }));
  await type('Email pelanggan', 'dewi@kopi.test');
  fireEvent.click(await button('Kirim lewat email'));
  fireEvent.click(await button('Tutup'));
  await waitFor(() => expect(screen.queryByLabelText('Email pelanggan')).toBeNull());
  refuse();
  await screen.findByText('dewi@kopi.test: Struk belum terkirim. Coba lagi.');
});
