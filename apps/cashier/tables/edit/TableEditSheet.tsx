import { seatOf } from '@meradin/domain/booking/holds';
import type { FloorTable, FloorTableChange } from '@meradin/wire/tables/tables';
import { useState } from 'react';
import { useReservations } from '../../api/booking/useGuestLists';
import { translateApiError } from '../../api/http/translateApiError';
import { archiveTable, patchTable } from '../../api/tables/tables';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { areaPatch } from '../areas/areaKeys';
import { type SaveOutcome, TableFields } from './TableFields';
import { draftArea, draftOfTable } from './tableDraft';

/** Changes a table, or takes it away when nobody owes anything there. */
export function TableEditSheet(props: {
  table: FloorTable;
  tables: readonly FloorTable[];
  onClose: () => void;
}) {
  const t = useT();
  const { table, tables, onClose } = props;
  const [draft, setDraft] = useState(() => draftOfTable(table));
  const [isSaving, setSaving] = useState(false);
  const [isSure, setSure] = useState(false);
  const [outcome, setOutcome] = useState<SaveOutcome | null>(null);
  const code = draft.code.trim();

  const write = async (run: () => Promise<void>) => {
    if (isSaving) return;
    setSaving(true);
    setOutcome(null);
    try {
      await run();
      onClose();
    } catch (error) {
      setOutcome({ text: translateApiError(error, t, 'tables.saveError'), isFailure: true });
      setSure(false);
      setSaving(false);
    }
  };
  const save = () => {
    if (!code) return;
    const area = areaPatch(table.area, draftArea(draft, [table, ...tables]));
    const change: FloorTableChange = {
      ...(code !== table.code && { code }),
      ...(draft.seats !== table.seats && { seats: draft.seats }),
      ...(area !== undefined && { area }),
    };
    if (Object.keys(change).length === 0) onClose();
    else void write(() => patchTable(table.id, change));
  };
  const guests = (useReservations(table.outlet_id) ?? []).filter(
    (row) => row.status === 'booked' && seatOf(row) === table.id,
  );
  const remove = () => {
    if (isSure) return void write(() => archiveTable(table.id));
    setSure(true);
    if (guests.length === 0) return;
    const names = guests.map(({ contact_name }) => contact_name).join(', ');
    setOutcome({ text: t('tables.removeReservedTpl', { names }), isFailure: true });
  };
  return (
    <ModalSheet
      open
      title={t('tables.edit')}
      width={480}
      onClose={onClose}
      footer={
        <>
          <GhostButton tone="danger" disabled={isSaving} onPress={remove}>
            {t(isSure ? 'tables.removeSure' : 'tables.remove')}
          </GhostButton>
          <PrimaryCta
            label={t('common.save')}
            disabled={isSaving || !code}
            onPress={save}
            style={{ flex: 1 }}
          />
        </>
      }
    >
      <TableFields draft={draft} onChange={setDraft} onSubmit={save} tables={tables} outcome={outcome} />
    </ModalSheet>
  );
}
