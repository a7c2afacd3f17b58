/*
 * Offers the other outlets as chips plus a note for a transfer, writing each choice to the
 * deliveries store and showing what the delivery passed in says.
 */
import { useEffect } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { NoteChip } from '../NoteChip';
import { ChipStrip } from './ChipStrip';
import { type Delivery, noteTransfer, sendTo } from './deliveries';
import { useOtherOutlets } from './useOtherOutlets';

/** Where the goods go. */
export function OutletStrip({ delivery }: { delivery: Delivery }) {
  const t = useT();
  const outlets = useOtherOutlets();
  // With exactly one other outlet there is nothing to choose, so the effect below sets it, but
  // only while the delivery has no destination.
  const only = outlets.length === 1 ? outlets[0]!.id : undefined;
  useEffect(() => {
    if (only && !delivery.to) sendTo(only);
  }, [only, delivery.to]);
  return (
    <ChipStrip label={t('transfer.to')}>
      {outlets.map(({ id, name }) => (
        <FilterChip key={id} label={name} active={id === delivery.to} onPress={() => sendTo(id)} />
      ))}
      <NoteChip note={delivery.note ?? ''} disabled={delivery.isUnsure === true} onChange={noteTransfer} />
    </ChipStrip>
  );
}
