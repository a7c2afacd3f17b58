/*
 * Lists, makes and ends vouchers by direct requests to the server. Nothing is queued here, so a
 * call that fails rejects to its caller.
 */
import type { NewVoucherBatch, VoucherBatch, VoucherBatchList } from '@meradin/wire/customers/voucherBatches';
import { apiFetch, apiSend } from '../http/client';

const PATH = '/v1/voucher-batches';

export const fetchVoucherBatches = async (): Promise<VoucherBatch[]> =>
  (await apiFetch<VoucherBatchList>(PATH, { revalidateBootReuse: true })).batches;

export const makeVouchers = (batch: NewVoucherBatch): Promise<VoucherBatch> => apiSend('POST', PATH, batch);

/**
 * Ends a single voucher by its code, where `endVouchers` takes the id of a batch.
 */
export const endVoucher = (code: string): Promise<void> =>
  apiSend('POST', `/v1/vouchers/${encodeURIComponent(code)}/end`, {});

/** All of them that nobody has paid with yet. */
export const endVouchers = (batchId: string): Promise<void> =>
  apiSend('POST', `${PATH}/${encodeURIComponent(batchId)}/end`, {});
