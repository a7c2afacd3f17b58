import type { FloorTable } from '@meradin/wire/tables/tables';
import { useRef, useState } from 'react';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { cacheCreatedTable, createTable } from '../../api/tables/tables';
import { useT } from '../../i18n/I18nProvider';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { secureUuidV4 } from '../../platform/random';
import { suggestCode } from './suggestCode';
import { type SaveOutcome, TableFields } from './TableFields';
import { draftArea, newTableDraft } from './tableDraft';

/** Adds tables one after the other: each leaves the sheet ready for the next. */
export function QuickTableCreateSheet(props: {
  outletId: string;
  tables: readonly FloorTable[];
  /** The key of the one in which it most likely stands. */
  area?: string;
  onAdded?: (table: FloorTable) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { outletId, tables } = props;
  const [draft, setDraft] = useState(() => newTableDraft(suggestCode(tables), props.area));
  const { busy, problem, attempt } = useAttempt({ failedKey: 'quickTable.errors.failed' });
  const [added, setAdded] = useState<string | null>(null);
  /** Stays until the table is made: pressing again after a lost answer makes no second one. */
  const id = useRef(secureUuidV4());
  const code = draft.code.trim();
  // A hall that buys a table mostly means one to play at.
  const isRenting = (peekCachedRentalConfig()?.units.length ?? 0) > 0;

  const submit = async () => {
    if (!code) return;
    setAdded(null);
    await attempt(async () => {
      const area = draftArea(draft, tables);
      const { seats } = draft;
      const table = await createTable({
        id: id.current,
        outlet_id: outletId,
        code,
        seats,
        ...(area && { area }),
      });
      id.current = secureUuidV4();
      await cacheCreatedTable(outletId, table);
      props.onAdded?.(table);
      setDraft({ ...draft, code: suggestCode([...tables, table]) });
      setAdded(table.code);
    });
  };
  const outcome: SaveOutcome | null =
    added !== null
      ? { text: t('quickTable.addedTpl', { code: added }), isFailure: false }
      : problem !== null
        ? { text: problem, isFailure: true }
        : null;
  return (
    <ButtonSheet
      title={t('tables.add')}
      {...(isRenting && { subtitle: t('quickTable.notRented') })}
      width={480}
      onClose={props.onClose}
      label={t('quickTable.submit')}
      disabled={busy || !code}
      onPress={() => void submit()}
    >
      <TableFields
        draft={draft}
        onChange={setDraft}
        onSubmit={() => void submit()}
        tables={tables}
        outcome={outcome}
      />
    </ButtonSheet>
  );
}
