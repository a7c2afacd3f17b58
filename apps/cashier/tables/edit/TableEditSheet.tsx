/*
 * Edits a draft of one table and sends only what differs from the stored one, or archives the
 * table after two taps. Saving and archiving share `write`, which closes the sheet on success.
 * Failures and the warning about booked guests share `problem`, which `TableFields` shows below
 * the fields.
 */
import { tablesOf } from '@meradin/domain/booking/holds';
import type { FloorTable, FloorTableChange } from '@meradin/wire/tables/tables';
import { useState } from 'react';
import { useReservations } from '../../api/booking/useGuestLists';
import { archiveTable, patchTable } from '../../api/tables/tables';
import { useT } from '../../i18n/I18nProvider';
import { TwoTapButton } from '../../kit/controls/TwoTapButton';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { areaPatch } from '../areas/areaKeys';
import { TableFields } from './TableFields';
import { draftArea, draftOfTable } from './tableDraft';

/** Changes a table, or takes it away when nobody owes anything there. */
export function TableEditSheet(props: {
  table: FloorTable;
  tables: readonly FloorTable[];
  onClose: () => void;
}) {
  const t = useT();
  const { table, tables, onClose } = props;
  // Made once from the table, so a refresh of the board does not overwrite what is being typed.
  const [draft, setDraft] = useState(() => draftOfTable(table));
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'tables.saveError' });
  const code = draft.code.trim();

  // Closing is part of the attempt and follows the request, so a failure keeps the sheet and the
  // draft open.
  const write = (run: () => Promise<void>) => attempt(() => run().then(onClose));
  const save = () => {
    // Submitting from the text field bypasses the disabled button, so the empty code is checked
    // again.
    if (!code) return;
    const area = areaPatch(table.area, draftArea(draft, [table, ...tables]));
    // Unchanged fields are left out: going from 4 to 6 seats under the same code sends only `{
    // seats: 6 }`, and does not write back an older code.
    const change: FloorTableChange = {
      ...(code !== table.code && { code }),
      ...(draft.seats !== table.seats && { seats: draft.seats }),
      ...(area !== undefined && { area }),
    };
    // Nothing changed means nothing to send, so the sheet closes without a request.
    if (Object.keys(change).length === 0) onClose();
    else void write(() => patchTable(table.id, change));
  };
  // Reservations that are not loaded yet count as none. One booking can hold several tables, hence
  // the `includes`.
  const guests = (useReservations(table.outlet_id) ?? []).filter(
    (row) => row.status === 'booked' && tablesOf(row).includes(table.id),
  );
  // Only a warning at the first tap: it names the booked guests, and the second tap still
  // archives.
  const tellGuests = () => {
    if (guests.length === 0) return;
    const names = guests.map(({ contact_name }) => contact_name).join(', ');
    setError(t('tables.removeReservedTpl', { names }));
  };
  return (
    <ButtonSheet
      title={t('tables.edit')}
      width={480}
      onClose={onClose}
      beside={
        <TwoTapButton
          danger
          label={t('tables.remove')}
          confirm={t('tables.removeSure')}
          disabled={busy}
          onAsk={tellGuests}
          onConfirmed={() => void write(() => archiveTable(table.id))}
        />
      }
      label={t('common.save')}
      disabled={busy || !code}
      onPress={save}
    >
      <TableFields
        draft={draft}
        tables={tables}
        onChange={setDraft}
        onSubmit={save}
        outcome={problem === null ? null : { text: problem, isFailure: true }}
      />
    </ButtonSheet>
  );
}
