import { QrCode } from '@meradin/wire/tables/qrCodes';
import { type RowOf, table } from '../core/store/table.ts';

export const qrCodes = table('qr_codes', QrCode, {
  unique: [['token']],
  indexes: [['outlet_id'], ['table_id']],
  lookups: [['token']],
});
export type QrCodeRow = RowOf<typeof qrCodes>;
