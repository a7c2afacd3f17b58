/*
 * Collects the weights of one or more bags on a number pad, together with size, options and note,
 * and makes one cart line of them. Weights are kept in whole grams, while the pad text is in
 * kilograms with one decimal. Finished bags sit in `done` and the current one in `text`; each
 * render joins them into `bags`, from which the preview and the confirmed line are built. All of
 * it is local state until `confirm` either reweighs the line with `lineId` or adds a new one.
 */
import { groupsFallingShort, selectionFromIds } from '@meradin/domain/options/selection';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { addItem } from '../../cart/addItem';
import { changeDraft } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { reweighLine } from '../../cart/linePatch';
import { newLine } from '../../cart/newLine';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { kilograms } from '../../kit/format/kilograms';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { applyPadKey } from '../../kit/pad/applyPadKey';
import { PadFigure } from '../../kit/pad/PadFigure';
import { PadGrid } from '../../kit/pad/PadGrid';
import type { PadKey } from '../../kit/pad/padKeys';
import { padTextOf, padValue } from '../../kit/pad/padValue';
import { useRetype } from '../../kit/pad/useRetype';
import { SubText } from '../../kit/text/Text';
import { recordRecentNote } from '../../order/recentNotes';
import { bagsOf } from '../../order/weighedWork';
import { useRemoveWithUndo } from '../order/useRemoveWithUndo';
import { weighedText } from '../order/weighedText';
import { closeSheet } from '../sheets';
import { NoteField } from './NoteField';
import { OptionGroups, type OptionPicks } from './OptionGroups';
import { SizeChoice } from './SizeChoice';
import { WeighFoot } from './WeighFoot';

/**
 * From this window width on, the pad and the choices stand side by side; below it they are
 * stacked.
 */
const BESIDE_FROM = 760;
/**
 * Limits a single bag, not the sum of them: it is the largest figure the pad is told to take.
 */
const MAX_KG = 999;
/**
 * 99 bags can still be confirmed, 100 can't.
 */
const MOST_BAGS = 99;

/** Weighs work that costs by the kilogram, bag by bag. With a `lineId` that line is weighed again. */
export function KgSheet(props: { item: CatalogItem; name: string; sizeId?: string; lineId?: string }) {
  const { item, lineId } = props;
  const t = useT();
  const locale = useLocale();
  const window = useWindowDimensions();
  const removeWithUndo = useRemoveWithUndo();
  const { variantsOf } = useCatalog();
  const orderType = useCart((cart) => cart.orderType);
  // Prices the preview and the size choices. Weighing a line again uses the cart handed to the
  // update instead.
  const priced = { orderType, platform: null };
  // Undefined when a new line is being weighed; the states below then start out empty.
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));

  const sizes = variantsOf(item.id);
  const groups = item.modifier_groups ?? [];
  // The size the line already has goes before the one passed in.
  const sizeId = line?.itemVariantId ?? props.sizeId;
  // Stays undefined with one size or none, which also hides the size choice. With several, an
  // unknown or missing id falls back to the first.
  const [size, setSize] = useState<ItemVariant | undefined>(
    sizes.length > 1 ? (sizes.find(({ id }) => id === sizeId) ?? sizes[0]) : undefined,
  );
  // Taken from the line at the first render only, so later changes to the cart don't overwrite
  // what is being picked here.
  const [picks, setPicks] = useState<OptionPicks>(() => ({
    selection: selectionFromIds(groups, line?.modifierIds ?? []),
    quantities: line?.modifierQuantities ?? {},
  }));
  const [note, setNote] = useState(line?.note ?? '');
  // The bags the line had when the sheet opened, in grams. They only seed `done` and `text`, so
  // taking one away doesn't touch this list.
  const [before] = useState(() => (line?.weighed ? bagsOf(line.weighed) : []));
  /** Those that are off the scale; the last one is still being typed. */
  const [done, setDone] = useState(() => before.slice(0, -1));
  // The last bag goes back onto the pad in kilograms: of 1200 and 800 grams, 1200 lands in `done`
  // and 0.8 on the pad.
  const [text, setText] = useState(() => (before.length > 0 ? padTextOf(before.at(-1)! / 1000) : ''));
  const typing = useRetype();

  // Rounds to tenths of a kilogram before turning them into grams, so no floating-point remainder
  // gets through: 1.3 becomes 13 and then 1300. A text without a value counts as 0.
  const typed = Math.round((padValue(text) ?? 0) * 10) * 100;
  // Zero on the pad is no bag, so after `nextBag` has emptied it the finished bags can be
  // confirmed as they are.
  const bags = typed > 0 ? [...done, typed] : done;
  const choice = { variant: size, ...picks, bags, note };
  // Only the first group that falls short is reported; the next one comes up once that one is
  // satisfied.
  const missing = groupsFallingShort(groups, picks.selection)[0];
  const isReady = !missing && bags.length > 0 && bags.length <= MOST_BAGS;
  // Built anew on each render. The sum under the figure uses it as soon as there is a bag, but the
  // foot gets it only when `isReady` holds.
  const weighed = bags.length > 0 ? newLine(item, choice, priced, locale) : undefined;

  // When `typing.begins` holds for the key, the old text is dropped and the key starts a new
  // figure instead of extending the weight already there. The one decimal matches the rounding of
  // `typed`.
  const press = (key: PadKey) =>
    setText(applyPadKey(typing.begins(key) ? '' : text, key, 'decimal', { max: MAX_KG, decimals: 1 }));
  // `bags` already ends with the typed weight, so storing it as `done` moves that bag over.
  // Emptying the text must go with it, or the same bag would count twice.
  const nextBag = () => {
    if (typed === 0) return;
    setDone(bags);
    setText('');
  };
  // The pad's enter key comes here too, so readiness is checked here and not left to the button in
  // the foot.
  const confirm = () => {
    if (!isReady) return;
    // The freshly built line is only the source: `reweighLine` also gets the line as the cart
    // holds it at that moment.
    if (lineId)
      changeCart((cart) =>
        changeDraft(cart, lineId, (now) => reweighLine(now, newLine(item, choice, cart, locale))),
      );
    else void addItem(item, choice);
    void recordRecentNote(note, item.id);
    closeSheet();
  };
  // Looks the line up again at the press. If it has left the cart meanwhile there is nothing to
  // remove, and the sheet just closes.
  const remove = () => {
    const now = getCart().order.find(({ id }) => id === lineId);
    if (now) removeWithUndo(now);
    closeSheet();
  };

  const readout = `${text || '0'} kg`;
  const isBeside = window.width >= BESIDE_FROM;
  return (
    <ModalSheet
      title={props.name}
      width={isBeside ? 840 : 420}
      onClose={closeSheet}
      footer={
        <WeighFoot
          missing={missing}
          weighed={isReady ? weighed : undefined}
          isChange={line !== undefined}
          onRemove={remove}
          onConfirm={confirm}
        />
      }
    >
      <View style={[styles.body, isBeside && styles.beside]}>
        <View style={[styles.pad, isBeside && styles.half]}>
          <PadFigure offered={text !== '' && !typing.isTyped}>{readout}</PadFigure>
          <SubText style={styles.sum} aria-live="polite">
            {weighed?.weighed ? weighedText(weighed.weighed, t) : t('weighed.first')}
          </SubText>
          <View style={styles.bags}>
            {done.map((grams, at) => (
              <SelectChip
                // biome-ignore lint/suspicious/noArrayIndexKey: two bags may weigh the same.
                key={at}
                label={`${kilograms(grams)} kg  ×`}
                accessibilityLabel={t('weighed.removeBagTpl', { kg: kilograms(grams) })}
                selected={false}
                onPress={() => setDone(done.filter((_, other) => other !== at))}
              />
            ))}
            <GhostButton icon={I.Plus} disabled={typed === 0} onPress={nextBag} style={styles.next}>
              {t('weighed.nextBag')}
            </GhostButton>
          </View>
          <PadGrid
            onKey={(key) => press(key as PadKey)}
            restore={() => {
              setText(text);
              typing.restore();
            }}
            onEnter={confirm}
            onHoldBack={() => setText('')}
            left={{ k: ',', label: t('pad.comma') }}
            keyHeight={isBeside ? 56 : 48}
          />
        </View>
        <View style={[styles.choices, isBeside && styles.half]}>
          {size && <SizeChoice item={item} sizes={sizes} chosen={size} priced={priced} onChange={setSize} />}
          <OptionGroups groups={groups} picks={picks} onChange={setPicks} sizeId={size?.id} isPerKg />
          <NoteField itemId={item.id} note={note} onChange={setNote} />
        </View>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  beside: { flexDirection: 'row', gap: 28 },
  half: { flex: 1 },
  pad: { gap: 10 },
  sum: { minHeight: 20, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  bags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  next: { minHeight: 44 },
  choices: { gap: 20 },
});
