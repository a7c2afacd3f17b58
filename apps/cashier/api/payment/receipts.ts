import type { ApiReceipt, SendReceipt, SentReceipt } from '@meradin/wire/payment/receipts';
import { apiFetch, apiSend } from '../http/client';

/** Of any order that the server has, however long ago it was paid. */
export const fetchReceipt = (orderId: string): Promise<ApiReceipt> =>
  apiFetch(`/v1/orders/${encodeURIComponent(orderId)}/receipt`);

const send = (orderId: string, body: SendReceipt): Promise<SentReceipt> =>
  apiSend('POST', `/v1/orders/${encodeURIComponent(orderId)}/receipt/send`, body);

/** Sends the address of the receipt's page. Without a number, the order's customer gets it. */
export const whatsappOrderReceipt = (orderId: string, phone?: string, token?: string) =>
  send(orderId, { channel: 'wa', phone, token });

export const emailOrderReceipt = (orderId: string, email?: string, token?: string) =>
  send(orderId, { channel: 'email', email, token });
