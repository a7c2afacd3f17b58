import {
  emptyModifierSelection,
  groupsFallingShort,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addItem, firstQty } from '../../cart/addItem';
import { getCart, useCart } from '../../cart/cartStore';
import { unitPrice } from '../../cart/newLine';
import { useCatalog } from '../../catalog/useCatalog';
import { variantLabel } from '../../catalog/variantLabel';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { recordRecentNote } from '../../order/recentNotes';
import { closeSheet } from '../sheets';
import { ChoiceButton } from './ChoiceButton';
import { NoteField } from './NoteField';
import { OptionGroups, type OptionPicks } from './OptionGroups';

/** Size, options, how many, and what the guest asks for; the button says what it comes to. */
export function CashierCustomizationSheet({ item, name }: { item: CatalogItem; name: string }) {
  const t = useT();
  const { variantsOf } = useCatalog();
  const sizes = variantsOf(item.id);
  const groups = item.modifier_groups ?? [];
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const [size, setSize] = useState<ItemVariant | undefined>(sizes.length > 1 ? sizes[0] : undefined);
  const [picks, setPicks] = useState<OptionPicks>({
    selection: emptyModifierSelection(groups),
    quantities: {},
  });
  const [qty, setQty] = useState(() => firstQty(item, getCart()));
  const [note, setNote] = useState('');

  const priced = { orderType, platform };
  const one =
    unitPrice(item, priced, size) + selectionPriceDelta(groups, picks.selection, picks.quantities, size?.id);
  const incomplete = groupsFallingShort(groups, picks.selection).length > 0;

  const confirm = () => {
    addItem(item, { variant: size, ...picks, qty, note });
    void recordRecentNote(note);
    closeSheet();
  };
  return (
    <ModalSheet
      open
      title={name}
      width={640}
      avoidKeyboard
      onClose={closeSheet}
      footer={
        <>
          <CountStepper tall count={qty} min={1} onChange={setQty} />
          <PrimaryCta
            label={t('customization.add')}
            amount={Math.max(0, one) * qty}
            disabled={incomplete}
            onPress={confirm}
            style={styles.add}
          />
        </>
      }
    >
      <View style={styles.body}>
        {size && (
          <View role="radiogroup" aria-label={t('customization.size')}>
            <Text style={styles.title}>{t('customization.size')}</Text>
            <View style={styles.sizes}>
              {sizes.map((each, at) => (
                <View key={each.id} style={styles.size}>
                  <ChoiceButton
                    role="radio"
                    label={variantLabel(each, at, t('variantPicker.defaultLabel'))}
                    amount={unitPrice(item, priced, each)}
                    wholePrice
                    chosen={each.id === size.id}
                    onPress={() => setSize(each)}
                  />
                </View>
              ))}
            </View>
          </View>
        )}
        <OptionGroups groups={groups} picks={picks} onChange={setPicks} sizeId={size?.id} />
        <NoteField note={note} onChange={setNote} />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  title: { marginBottom: 8, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  sizes: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  size: { width: '50%', padding: 4 },
  add: { flex: 1 },
});
