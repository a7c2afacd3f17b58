import { useEffect } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { NoteChip } from '../NoteChip';
import { ChipStrip } from './ChipStrip';
import { noteTransfer, type Receipt, sendTo } from './receipts';
import { useOtherOutlets } from './useOtherOutlets';

/** Where the goods go. */
export function OutletStrip({ receipt }: { receipt: Receipt }) {
  const t = useT();
  const outlets = useOtherOutlets();
  const only = outlets.length === 1 ? outlets[0]!.id : undefined;
  useEffect(() => {
    if (only && !receipt.to) sendTo(only);
  }, [only, receipt.to]);
  return (
    <ChipStrip label={t('transfer.to')}>
      {outlets.map(({ id, name }) => (
        <FilterChip key={id} label={name} active={id === receipt.to} onPress={() => sendTo(id)} />
      ))}
      <NoteChip note={receipt.note ?? ''} disabled={receipt.isUnsure === true} onChange={noteTransfer} />
    </ChipStrip>
  );
}
