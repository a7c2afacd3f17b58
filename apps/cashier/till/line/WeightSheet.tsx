/*
 * Gathers weight, size, options and note of a weighed item on one sheet, then adds a line or
 * rewrites the one named by `lineId`. The state starts from that line if there is one. On each
 * render the size sets the price, `useWeighing` turns the typed text into a quantity at that price
 * and with those options, and `usePieces` takes that quantity, so their order matters. The result
 * is `choice`, which the footer prices and `confirm` saves.
 */
import { groupsFallingShort, selectionFromIds, selectionPriceDelta } from '@meradin/domain/options/selection';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { addItem, reweighItem } from '../../cart/addItem';
import { isSent } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { newLine, unitPrice } from '../../cart/newLine';
import { weighStockLeftFor } from '../../cart/stockGuard';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useToast } from '../../kit/toast/useToast';
import { recordRecentNote } from '../../order/recentNotes';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { useRemoveWithUndo } from '../order/useRemoveWithUndo';
import { closeSheet } from '../sheets';
import { NoteField } from './NoteField';
import { OptionGroups, type OptionPicks } from './OptionGroups';
import { SizeChoice } from './SizeChoice';
import { usePieces } from './usePieces';
import { firstSizeLeft } from './useSizesLeft';
import { useWeighing } from './useWeighing';
import { WeighFoot } from './WeighFoot';
import { WeighPad } from './WeighPad';

/**
 * From this window width on the pad and the choices stand side by side, and the sheet is 840 wide
 * instead of 420.
 */
const BESIDE_FROM = 760;

/** Asks what it weighs, and on the same page for size and options. With a `lineId` that line is weighed again. */
export function WeightSheet(props: { item: CatalogItem; name: string; sizeId?: string; lineId?: string }) {
  const { item, lineId } = props;
  const t = useT();
  const toast = useToast();
  const removeWithUndo = useRemoveWithUndo();
  const locale = useLocale();
  const window = useWindowDimensions();
  const { variantsOf } = useCatalog();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const priced = { orderType, platform };
  // Read live from the cart: if the line goes while the sheet is open this turns undefined, and
  // the remove button disappears with it.
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));

  const sizes = variantsOf(item.id);
  const groups = item.modifier_groups ?? [];
  // The line's own size wins over the one passed in, so weighing again starts from what was
  // ordered.
  const sizeId = line?.itemVariantId ?? props.sizeId;
  // Stays undefined for an item with fewer than two variants, and no size is asked for then. With
  // several, a missing or unknown id falls to `firstSizeLeft`.
  const [size, setSize] = useState<ItemVariant | undefined>(
    sizes.length > 1 ? (sizes.find(({ id }) => id === sizeId) ?? firstSizeLeft(item, sizes)) : undefined,
  );
  // The line is read on the first render only, so later changes to it don't overwrite what is
  // being chosen here.
  const [picks, setPicks] = useState<OptionPicks>(() => ({
    selection: selectionFromIds(groups, line?.modifierIds ?? []),
    quantities: line?.modifierQuantities ?? {},
  }));
  const [note, setNote] = useState(line?.note ?? '');
  const [allergy, setAllergy] = useState(line?.allergy === true);

  // Leaves out the options, which `useWeighing` gets on their own: 2.5 ons at 12,000 with 5,000
  // for grilling come to 30,000 + 5,000 = 35,000, not to 2.5 times 17,000.
  const price = unitPrice(item, priced, size);
  const weighing = useWeighing({
    unit: weighedUnitOf(item),
    step: Number(item.weight_step_qty ?? 0),
    qty: line?.qty,
    price,
    options: selectionPriceDelta(groups, picks.selection, picks.quantities, size?.id),
  });
  // May be undefined, and the pad then shows the weight alone. `before` hands over the count of
  // the line that is being changed.
  const pieces = usePieces(item, { sizeId: size?.id, qty: weighing.qty, before: line?.pieces });
  // The footer's amount and the saved line are both made from this one object, so that they rest
  // on the same values.
  const choice = { variant: size, ...picks, qty: weighing.qty, pieces: pieces?.count, note, allergy };
  // Only the first unfinished group is named on the button; once it is chosen, the next one takes
  // its place.
  const missing = groupsFallingShort(groups, picks.selection)[0];
  const isReady = !missing && weighing.qty > 0;

  const confirm = () => {
    // The enter key of the pad comes here too and isn't disabled as the button is, so the check
    // has to be made again.
    if (!isReady) return;
    // Whether the line has been sent is asked of the cart at the moment of the tap, not of the
    // last render. A sent line stays as it is and a toast says so; the sheet closes either way.
    if (!lineId) addItem(item, choice);
    else if (isSent(getCart(), lineId)) toast.show(t('toast.confirmedNotEditable'), { tone: 'warn' });
    else reweighItem(lineId, item, choice);
    void recordRecentNote(note, item.id);
    closeSheet();
  };
  const remove = () => {
    // A line that is gone or sent is left alone, and the sheet merely closes.
    if (line && !isSent(getCart(), line.id)) removeWithUndo(line);
    closeSheet();
  };

  // A line being changed always has something beside the pad, if only its note. A new item without
  // sizes or options gets the pad alone.
  const hasChoices = size !== undefined || groups.length > 0 || line !== undefined;
  // A lone pad stays narrow however wide the window is.
  const isBeside = hasChoices && window.width >= BESIDE_FROM;
  return (
    <ModalSheet
      title={props.name}
      width={isBeside ? 840 : 420}
      onClose={closeSheet}
      footer={
        <WeighFoot
          missing={missing}
          weighed={isReady ? newLine(item, choice, priced, locale) : undefined}
          isChange={line !== undefined}
          onRemove={remove}
          onConfirm={confirm}
        />
      }
    >
      <View style={[styles.body, isBeside && styles.beside]}>
        <View style={isBeside && styles.half}>
          <WeighPad
            entry={weighing}
            pieces={pieces}
            price={price}
            left={weighStockLeftFor({ item, sizeId: size?.id, insteadOf: lineId })}
            keyHeight={isBeside ? 56 : 48}
            onEnter={confirm}
          />
        </View>
        {hasChoices && (
          <View style={[styles.choices, isBeside && styles.half]}>
            {size && (
              <SizeChoice item={item} sizes={sizes} chosen={size} priced={priced} onChange={setSize} />
            )}
            <OptionGroups groups={groups} picks={picks} onChange={setPicks} sizeId={size?.id} />
            <NoteField
              itemId={item.id}
              note={note}
              onChange={setNote}
              allergy={allergy}
              onAllergy={setAllergy}
            />
          </View>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  beside: { flexDirection: 'row', gap: 28 },
  half: { flex: 1 },
  choices: { gap: 20 },
});
