/*
 * Collects the size, options, number, note and price for one item and adds it to the cart. The
 * state is gathered in choice, from which a line is built and repriced on each render, so the
 * button's amount follows every change. Adding goes through add, which may first ask for approval
 * of a low price. The button calls it, and so does a tap on an option when that was the only
 * question.
 */
import { lineGross } from '@meradin/domain/bill/billLine';
import { emptyModifierSelection, groupsFallingShort } from '@meradin/domain/options/selection';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addItem } from '../../cart/addItem';
import { getCart, useCart } from '../../cart/cartStore';
import { repriced } from '../../cart/changeOrder';
import { firstQty } from '../../cart/minOrders';
import { newLine } from '../../cart/newLine';
import { useCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { recordRecentNote } from '../../order/recentNotes';
import { closeSheet } from '../sheets';
import { AllergensNote } from './AllergensNote';
import { NoteField } from './NoteField';
import { OptionGroups, type OptionPicks } from './OptionGroups';
import { OwnPriceField } from './OwnPriceField';
import { SizeChoice } from './SizeChoice';
import { needsWordNow, useLowPrice } from './useLowPrice';
import { firstSizeLeft } from './useSizesLeft';

/** Size, options, how many, and what the guest asks for; the button says what it comes to. */
export function CashierCustomizationSheet(props: { item: CatalogItem; name: string; sizeId?: string }) {
  const { item } = props;
  const t = useT();
  const { variantsOf } = useCatalog();
  const sizes = variantsOf(item.id);
  const groups = item.modifier_groups ?? [];
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  // An item with a single size has none set here, so no size is asked for. With several, the size
  // passed in wins if it exists.
  const [size, setSize] = useState<ItemVariant | undefined>(
    sizes.length > 1
      ? (sizes.find(({ id }) => id === props.sizeId) ?? firstSizeLeft(item, sizes))
      : undefined,
  );
  const [picks, setPicks] = useState<OptionPicks>({
    selection: emptyModifierSelection(groups),
    quantities: {},
  });
  const [wanted, setQty] = useState(1);
  const [note, setNote] = useState('');
  const [allergy, setAllergy] = useState(false);
  /** Where it costs “from” a price, and somebody has named another one. */
  const [price, setPrice] = useState<number>();
  const low = useLowPrice();

  // Another size may be sold from another number on.
  const least = firstQty(item, getCart(), size);
  // What was keyed is kept apart from the least number: with 1 wanted and a least of 3 this is 3,
  // and a size without that minimum brings it back to 1.
  const qty = Math.max(wanted, least);
  const priced = { orderType, platform };
  const choice = { variant: size, ...picks, qty, note, allergy, price };
  // Just for showing the amount and the least price, hence the empty id. The cart gets its own
  // line through addItem.
  const line = repriced(newLine(item, choice, priced, ''), item, priced);
  const incomplete = groupsFallingShort(groups, picks.selection).length > 0;

  // Takes the picks as an argument, because after a tap that adds at once the state in this render
  // still holds the previous ones.
  const add = async (chosen: OptionPicks) => {
    const asked = { ...newLine(item, { ...choice, ...chosen }, priced, ''), name: props.name };
    const minPriceApproval = needsWordNow(asked) ? await low.ask(asked) : undefined;
    // null from the question ends the attempt and leaves the sheet open with all that was entered.
    // undefined means that no approval was needed, and goes on.
    if (minPriceApproval === null) return;
    addItem(item, { ...choice, ...chosen, minPriceApproval });
    void recordRecentNote(note, item.id);
    closeSheet();
  };
  // Groups without options ask nothing, so they don't count as further questions.
  const [only, ...others] = groups.filter(({ modifiers }) => modifiers.length > 0);
  /** Nothing else is to be decided: the tap on an option says it all. */
  const isOnlyQuestion =
    !size &&
    !item.price_is_minimum &&
    others.length === 0 &&
    only?.selection_min === 1 &&
    only.selection_max === 1 &&
    !only.allow_quantity;
  const pick = (next: OptionPicks) => {
    setPicks(next);
    // Adds at once only when the tap completes the choice; taking an option away leaves the group
    // short, and the sheet stays.
    if (isOnlyQuestion && groupsFallingShort(groups, next.selection).length === 0) void add(next);
  };
  return (
    <ButtonSheet
      title={props.name}
      width={640}
      onClose={closeSheet}
      beside={<CountStepper tall count={qty} min={least} onChange={setQty} />}
      label={t('customization.add')}
      amount={lineGross({ id: '', ...line })}
      disabled={incomplete}
      onPress={() => add(picks)}
    >
      <View style={styles.body}>
        {size && <SizeChoice item={item} sizes={sizes} chosen={size} priced={priced} onChange={setSize} />}
        {line.minPrice !== undefined && (
          <OwnPriceField
            name={props.name}
            least={line.minPrice}
            price={price ?? line.minPrice}
            onChange={setPrice}
          />
        )}
        <OptionGroups groups={groups} picks={picks} onChange={pick} sizeId={size?.id} />
        <NoteField itemId={item.id} note={note} onChange={setNote} allergy={allergy} onAllergy={setAllergy} />
        <AllergensNote item={item} />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
});
