/*
 * Shows the fields for what is noted at a handover: serial numbers for ticked goods that track
 * them, and the name of somebody else who fetches. The typed values live in the parent, and each
 * keystroke sends back a whole new Leaving with one value replaced. Only whether the name field is
 * unfolded is kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { saidNumber } from '../../titipan/board/goodsWords';
import type { Preorder } from '../board/preorder';

/** What is written down when goods leave, beside their money. */
export interface Leaving {
  /** Somebody else than the customer. */
  by: string;
  /** By order, as typed: several with commas in between. */
  serials: Readonly<Record<string, string>>;
  /** Who owes it, where nobody pays now. */
  debt?: { customer_id: string; notes: string } | null;
}

/**
 * Also the default where nothing was typed. It is shared, so it must not be changed in place; the
 * fields below copy it before they add a value.
 */
export const NOTHING_SAID: Leaving = { by: '', serials: {} };

/**
 * Looks at the first line of the order alone. An order without lines, or an item the catalog
 * doesn't know, counts as having no serials.
 */
const hasSerials = ({ lines: [goods] }: Preorder): boolean =>
  getCatalog().knownItemsById.get(goods?.item_id ?? '')?.tracks_serials === true;

/** Folded away, but for a number that belongs to the goods: its warranty asks for it. */
export function PickupDetails(props: {
  /**
   * Serials of an order that was unticked again may remain in here. They do no harm to the rest,
   * because readers look them up by order_id.
   */
  leaving: Leaving;
  ticked: readonly Preorder[];
  onChange: (leaving: Leaving) => void;
}) {
  const t = useT();
  const { leaving, ticked, onChange } = props;
  // Read once, when this is mounted. The parent takes it away while nothing is ticked, so a name
  // typed before shows unfolded when it comes back.
  const [isOpen, open] = useState(leaving.by !== '');
  return (
    <View style={styles.details}>
      {ticked.filter(hasSerials).map((order) => (
        <TextField
          key={order.order_id}
          purpose="reference"
          maxLength={300}
          value={leaving.serials[order.order_id] ?? ''}
          onChangeText={(text) =>
            onChange({ ...leaving, serials: { ...leaving.serials, [order.order_id]: text } })
          }
          placeholder={t('preorderPickup.serial', { nota: saidNumber(order) })}
          accessibilityLabel={t('preorderPickup.serial', { nota: saidNumber(order) })}
        />
      ))}
      {isOpen ? (
        <TextField
          autoFocus
          purpose="personName"
          maxLength={80}
          value={leaving.by}
          onChangeText={(by) => onChange({ ...leaving, by })}
          placeholder={t('preorderPickup.byName')}
          accessibilityLabel={t('preorderPickup.byName')}
        />
      ) : (
        <Press onPress={() => open(true)} style={styles.ask}>
          <SubText style={styles.label}>{t('preorderPickup.byOther')}</SubText>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: 8, paddingTop: 8 },
  ask: { minHeight: 44, justifyContent: 'center', alignSelf: 'flex-start' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
