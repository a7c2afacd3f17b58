import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../api/http/translateApiError';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { adjustInventory } from '../api/stock/stockMovements';
import { newClientEventId } from '../api/write/clientEventId';
import { useT } from '../i18n/I18nProvider';
import { fmtStock } from '../kit/format/quantity';
import { PadEntrySheet } from '../kit/pad/PadEntrySheet';
import { padValue } from '../kit/pad/padValue';
import { Note } from '../kit/settings/Note';
import { Segmented } from '../kit/settings/Segmented';
import { useToast } from '../kit/toast/useToast';
import { movementOf, type StockIntent, type StockRow } from './stockRows';

const INTENTS: readonly StockIntent[] = ['count', 'in', 'waste'];

/** Says how many there are, how many came, or how many had to be thrown away. */
export function StockSheet({ row, onClose }: { row: StockRow; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  const [intent, setIntent] = useState<StockIntent>('count');
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // Another number is another change; the same one after a lost answer is not.
  const [event, setEvent] = useState(newClientEventId);
  const amount = (quantity: number) => fmtStock(quantity, row.unit);

  const after = (typed: number) =>
    intent === 'count' ? typed : row.quantity + (intent === 'in' ? typed : -typed);

  async function save(text: string) {
    const typed = padValue(text);
    if (typed === null || !outlet || busy) return;
    setBusy(true);
    setError(null);
    try {
      await adjustInventory({
        client_event_id: event,
        outlet_id: outlet.id,
        item_variant_id: row.variantId,
        ...movementOf(intent, typed),
      });
      toast.show(t('stock.savedTpl', { name: row.name, quantity: amount(after(typed)) }), {
        tone: 'success',
      });
      onClose();
    } catch (failure) {
      setError(translateApiError(failure, t));
      setBusy(false);
    }
  }

  return (
    <PadEntrySheet
      open
      fieldKey={intent}
      mode={row.unit ? 'decimal' : 'count'}
      max={999_999}
      zeroOk={intent === 'count'}
      unit={row.unit}
      title={row.size ? `${row.name} · ${row.size}` : row.name}
      subtitle={
        row.class === 'uncounted'
          ? t('stock.class.uncounted')
          : t('stock.nowTpl', { quantity: amount(row.quantity) })
      }
      aboveKeys={
        <View style={styles.above}>
          <Segmented
            full
            options={INTENTS.map((id) => ({ id, label: t(`stock.intent.${id}`) }))}
            value={intent}
            onChange={(next) => {
              setIntent(next);
              setEvent(newClientEventId());
            }}
          />
          {error && <Note tone="danger">{error}</Note>}
        </View>
      }
      liveLine={(text) => {
        const typed = padValue(text);
        return typed === null || intent === 'count'
          ? null
          : t('stock.afterTpl', { quantity: amount(after(typed)) });
      }}
      primaryLabel={t(busy ? 'settings.save.saving' : 'common.save')}
      onTextChange={() => setEvent(newClientEventId())}
      onClose={() => !busy && onClose()}
      onSubmit={(text) => void save(text)}
    />
  );
}

const styles = StyleSheet.create({ above: { gap: 8, marginBottom: 8 } });
