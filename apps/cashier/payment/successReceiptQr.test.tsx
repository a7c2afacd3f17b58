import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '../api/http/apiError';
import { getLists } from '../api/outbox/queue/lists';
import { receiptTokenFor } from '../api/payment/receiptLinks';
import { renderInTill } from '../testing/renderInTill';
import { SuccessReceiptQr } from './SuccessReceiptQr';

const server = vi.hoisted(() => ({ refusal: '', sent: [] as unknown[][] }));
vi.mock('../api/payment/receipts', () => {
  const send = async (...message: unknown[]) => {
    if (server.refusal) throw new ApiError('api', 422, { error: server.refusal });
    server.sent.push(message);
    return { to: String(message[1]) };
  };
  return { whatsappOrderReceipt: send, emailOrderReceipt: send };
});

beforeEach(() => {
  cleanup();
  Object.assign(server, { refusal: '', sent: [] });
});

const button = (name: string) => screen.findByRole<HTMLButtonElement>('button', { name });
async function open(orderId: string) {
  renderInTill(<SuccessReceiptQr variant="tablet" orderId={orderId} />);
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
