/*
 * Uploads or deletes the business's logo. Either request answers with the tenant, which is handed
 * on to be kept; when a request fails, nothing is kept and the caller gets the error.
 */
import type { Tenant } from '@meradin/wire/outlet/tenant';
import { appendUpload, type UploadPart } from '../http/appendUpload';
import { apiSend } from '../http/client';
import { keepTenant } from '../payment/receiptConfig';

const PATH = '/v1/tenant/logo';

/** From now on receipts print it. */
export async function uploadTenantLogo(logo: UploadPart): Promise<void> {
  const body = new FormData();
  appendUpload(body, 'image', logo);
  await keepTenant(await apiSend<Tenant>('POST', PATH, body));
}

export const deleteTenantLogo = async (): Promise<void> => keepTenant(await apiSend<Tenant>('DELETE', PATH));
