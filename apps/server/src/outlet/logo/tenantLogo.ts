/*
 * Keeps the business's logo, both as an uploaded picture and as bitmaps for two widths of receipt
 * paper. An upload is decoded first, then stored and drawn once for each width; a deletion goes
 * through the same `keepLogo` with no picture. Either way the bitmaps and their number are written
 * together.
 */
import { Tenant } from '@meradin/wire/outlet/tenant';
import Type from 'typebox';
import { keepItemPhoto } from '../../catalog/itemPhotos.ts';
import { Upload } from '../../core/answer/upload.ts';
import type { BusinessCall } from '../../core/call.ts';
import { tenants } from '../../core/identity.ts';
import { refuse } from '../../core/refusal.ts';
import { resource } from '../../core/resource.ts';
import { tenantOf } from '../tenant.ts';
import { drawLogo } from './drawLogo.ts';
import { readPng } from './readPng.ts';

const who = { can: 'settings.receipt.edit' } as const;
const tells = 'settings_changed';
const MAX_BYTES = 2 * 1024 * 1024;
/** Three fifths of the paper. */
const WIDEST = { logo_bitmap_58: 232, logo_bitmap_80: 344 };

export const tenantLogoRoutes = resource('tenant_logo', (route) => {
  route.post(
    '/v1/tenant/logo',
    {
      who,
      tells,
      body: Type.Object({ image: Upload }),
      answer: Tenant,
      // Decoding is asynchronous and the handler isn't, so it happens here and reaches the handler
      // as `call.ready`. The size is checked before anything is decoded.
      prepare: async ({ body }) => {
        if (body.image.bytes.length > MAX_BYTES) refuse(422, 'image_file_too_large');
        return readPng(body.image.bytes);
      },
    },
    (call) =>
      keepLogo(call, keepItemPhoto(call.db, call.body.image.bytes), (widest) =>
        drawLogo(call.ready, widest).toString('base64'),
      ),
  );

  route.delete('/v1/tenant/logo', { who, tells, answer: Tenant }, (call) => keepLogo(call, null, () => ''));
});

/** Tills know by the number whether they have the latest. */
function keepLogo(call: BusinessCall, logo_url: string | null, draw: (widest: number) => string): Tenant {
  const { db, tenantId } = call;
  const { receipt_config } = db.get(tenants, tenantId);
  const drawn = Object.fromEntries(Object.entries(WIDEST).map(([name, widest]) => [name, draw(widest)]));
  // A missing or unreadable number counts as 0, so the first logo gets 1. A deletion raises it
  // too, or tills would keep the old picture.
  const logo_bitmap_v = (Number(receipt_config?.['logo_bitmap_v']) || 0) + 1;
  // The other receipt settings are spread first, so they survive and only the logo's fields are
  // replaced.
  db.update(tenants, tenantId, { logo_url, receipt_config: { ...receipt_config, ...drawn, logo_bitmap_v } });
  return tenantOf(call);
}
