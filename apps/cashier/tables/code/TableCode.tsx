/*
 * Binds `CodeSheet` to one table: the code is found by table id, not by name, and `create` makes
 * one where there is none, so the sheet stays open after switching off.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { createQRCodeFor } from '../../api/tables/qrCodes';
import { useT } from '../../i18n/I18nProvider';
import { CodeSheet } from './CodeSheet';

/** The code by which guests order from their table. */
export function TableCode({ table, onClose }: { table: FloorTable; onClose: () => void }) {
  const t = useT();
  return (
    <CodeSheet
      outletId={table.outlet_id}
      name={t('sellCart.tableTpl', { code: table.code })}
      find={(codes) => codes.find(({ table_id }) => table_id === table.id)}
      create={(eventId) => createQRCodeFor(eventId, table)}
      onClose={onClose}
    />
  );
}
