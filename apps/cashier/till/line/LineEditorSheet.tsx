import { canDiscountLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import {
  groupsFallingShort,
  type OptionSelection,
  selectionFromIds,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { CatalogItem, ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { swapGoods } from '../../cart/addItem';
import { changeDraft, isSent } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { changeOrder, repriced } from '../../cart/changeOrder';
import { followLineDiscount } from '../../cart/followDiscount';
import {
  applyLinePatch,
  canSplitOne,
  discountOfLine,
  type LinePatch,
  NO_LINE_DISCOUNT,
  type SizeOfLine,
  splitOne,
} from '../../cart/linePatch';
import { chosenOptions, newLine } from '../../cart/newLine';
import { canOrderAhead } from '../../cart/stockGuard';
import { useCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { BeginsChoice } from '../../membership/sale/BeginsChoice';
import type { CartLine, NewCartLine } from '../../order/cartLine';
import { canNoteLine } from '../../order/lineNote';
import { takesPeople } from '../../order/linePeople';
import { paidAgain } from '../../order/paidAgain';
import { recordRecentNote } from '../../order/recentNotes';
import { useTillKind } from '../../order/tillKind';
import { secureUuidV4 } from '../../platform/random';
import { PeoplePick } from '../../service/people/PeoplePick';
import { LineDiscountField } from '../discount/LineDiscountField';
import { useRemoveWithUndo } from '../order/useRemoveWithUndo';
import { closeSheet, openSheet } from '../sheets';
import { AllergensNote } from './AllergensNote';
import { ChoiceButton } from './ChoiceButton';
import { goneOptions, withOptions } from './goneOptions';
import { NoteField } from './NoteField';
import { OptionGroups, type OptionPicks } from './OptionGroups';
import { OwnPriceField } from './OwnPriceField';
import { SizeChoice } from './SizeChoice';
import { needsWordNow, useLowPrice } from './useLowPrice';

const NO_GROUPS: readonly ModifierGroup[] = [];

export function LineEditorSheet({ lineId }: { lineId: string }) {
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));
  const { itemsById, knownItemsById } = useCatalog();
  const id = line?.itemId ?? '';
  return line ? <OpenSheet line={line} item={itemsById.get(id)} known={knownItemsById.get(id)} /> : null;
}

/** Changes what is special about a draft. */
function OpenSheet(props: {
  line: CartLine;
  /** Missing once it is off the menu: then it stays as it was ordered, but for its options. */
  item: CatalogItem | undefined;
  known: CatalogItem | undefined;
}) {
  const { line, item, known } = props;
  const groups = known?.modifier_groups ?? NO_GROUPS;
  const t = useT();
  const toast = useToast();
  const removeWithUndo = useRemoveWithUndo();
  const locale = langToLocale(useCurrentLang());
  const { variantsOf } = useCatalog();
  const { hasPeople } = useTillKind();
  const isPhone = useIsPhone();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const priced = { orderType, platform };
  // Each piece with a number of its own is of the size that it is.
  const sizes = item && !isBundle(item) && !line.serialNos?.length ? variantsOf(item.id) : [];
  const [size, setSize] = useState<ItemVariant | undefined>(
    sizes.length > 1 ? sizes.find(({ id }) => id === line.itemVariantId) : undefined,
  );
  const [before] = useState<OptionSelection>(() => selectionFromIds(groups, line.modifierIds ?? []));
  const [picks, setPicks] = useState<OptionPicks>({
    selection: before,
    quantities: line.modifierQuantities ?? {},
  });
  const [gone] = useState(() => goneOptions(line, groups, before));
  const [keepsGone, setKeepsGone] = useState(gone !== undefined);
  const { itemId = '' } = line;
  const [note, setNote] = useState(line.note ?? '');
  const [allergy, setAllergy] = useState(line.allergy === true);
  const [discount, setDiscount] = useState(() => discountOfLine(line));
  const [people, setPeople] = useState(line.people ?? []);
  const low = useLowPrice();
  /** Another one than it had. */
  const [typedPrice, setPrice] = useState<number>();

  const sizeId = size?.id ?? line.itemVariantId;
  const isResized = sizeId !== line.itemVariantId;

  const least =
    line.minPrice === undefined || !item
      ? line.minPrice
      : newLine(item, { variant: size }, priced, '').minPrice;
  const priceBefore = line.price - (line.optionsPerUnit ?? 0);
  const price = typedPrice ?? (isResized && least !== undefined ? least : priceBefore);
  const isSamePrice = price === priceBefore && least === line.minPrice;

  const patch: LinePatch = {
    ...withOptions(
      chosenOptions(groups, picks.selection, picks.quantities, locale),
      keepsGone ? gone?.options : undefined,
    ),
    note,
    allergy,
    ...discount,
    priceDelta:
      selectionPriceDelta(groups, picks.selection, picks.quantities, sizeId) -
      selectionPriceDelta(groups, before, line.modifierQuantities, line.itemVariantId) -
      (keepsGone ? 0 : (gone?.amount ?? 0)),
    ...(hasPeople && takesPeople(line) && { people }),
    ...(least !== undefined && {
      own: { price, minPrice: least, minPriceApproval: isSamePrice ? line.minPriceApproval : undefined },
    }),
    size: isResized && item ? sizeOfLine(newLine(item, { variant: size }, priced, locale)) : undefined,
  };

  /** It may have gone to the kitchen while the sheet was open. */
  const change = (refusalKey: string, move: () => void) => {
    if (isSent(getCart(), line.id)) toast.show(t(refusalKey), { tone: 'warn' });
    else move();
    closeSheet();
  };
  /** Another size may be gone. */
  const whenThere = (qty: number, move: () => void) => {
    if (isResized && item) swapGoods(line.id, item, { sizeId, qty }, move);
    else move();
  };
  const save = async () => {
    const asked = applyLinePatch(line, patch);
    const word = needsWordNow(asked) ? await low.ask(asked) : undefined;
    if (word === null) return;
    const agreed = word && patch.own ? { ...patch, own: { ...patch.own, minPriceApproval: word } } : patch;
    change('toast.confirmedNotEditable', () => {
      whenThere(line.qty, () =>
        changeOrder((cart) => changeDraft(cart, line.id, (now) => applyLinePatch(now, agreed))),
      );
      void recordRecentNote(note, itemId);
    });
  };
  const changeParts = (bundle: CatalogItem) => {
    void save();
    if (!isSent(getCart(), line.id)) {
      openSheet({ kind: 'bundle', item: bundle, name: line.name, lineId: line.id });
    }
  };
  const split = () =>
    change('toast.confirmedNotEditable', () => {
      whenThere(1, () => {
        changeOrder((cart) => splitOne(cart, line.id, patch, secureUuidV4()));
        toast.show(t('toast.itemSplitOff'));
      });
      void recordRecentNote(note, itemId);
    });
  const remove = () => change('toast.confirmedNotRemovable', () => removeWithUndo(line));

  const fallsShort = groupsFallingShort(groups, picks.selection).some(
    // What the menu no longer has may have been the choice of this group.
    ({ id }) => !(keepsGone && before[id]?.length === 0),
  );

  const patched = applyLinePatch(line, patch);
  const edited = followLineDiscount(item ? repriced(patched, item, priced) : patched);

  const splitButton = canSplitOne(line) && (
    <GhostButton icon={I.Split} onPress={split}>
      {t('lineEditor.splitOne')}
    </GhostButton>
  );

  return (
    <ModalSheet
      open
      title={edited.name}
      width={640}
      onClose={closeSheet}
      footer={
        <>
          <GhostButton tone="danger" icon={I.Trash} onPress={remove}>
            {t('lineEditor.remove')}
          </GhostButton>
          {!isPhone && splitButton}
          <PrimaryCta
            label={t('common.save')}
            amount={lineGross(edited) - lineDiscountGross(edited)}
            disabled={fallsShort}
            onPress={save}
            style={styles.save}
          />
        </>
      }
    >
      <View style={styles.body}>
        {item && isBundle(item) && (
          <GhostButton icon={I.Layers} onPress={() => changeParts(item)}>
            {t('bundlePicker.change')}
          </GhostButton>
        )}
        {hasPeople && takesPeople(line) && (
          <PeoplePick
            label={t(line.cls === 'service' ? 'people.who' : 'people.sells')}
            people={people}
            onChange={setPeople}
          />
        )}
        {least !== undefined && (
          <OwnPriceField name={line.name} least={least} price={price} onChange={setPrice} />
        )}
        {item?.member && (
          <GhostButton
            icon={I.User}
            onPress={() => {
              save();
              openSheet({ kind: 'memberOwner', lineId: line.id });
            }}
          >
            {line.member?.beneficiary?.name ?? t('mbr.line.whose')}
          </GhostButton>
        )}
        {item?.member && <BeginsChoice line={line} />}
        {line.paketUse && (
          <GhostButton
            onPress={() =>
              change('toast.confirmedNotEditable', () =>
                changeOrder((cart) =>
                  changeDraft(cart, line.id, (now) => ({ ...paidAgain(now), paketDeclined: true })),
                ),
              )
            }
          >
            {t('paketSesi.payNormally')}
          </GhostButton>
        )}
        {item && size && (
          <SizeChoice item={item} sizes={sizes} chosen={size} priced={priced} onChange={setSize} />
        )}
        {item && canOrderAhead(item) && !line.serialNos?.length && (
          <GhostButton
            icon={I.Calendar}
            onPress={() => {
              void save();
              openSheet({ kind: 'day', lineId: line.id });
            }}
          >
            {line.preorderMark
              ? t('preorderCart.ready', { day: dayLabel(line.preorderMark.readyDate, locale) })
              : t('preorderCart.make')}
          </GhostButton>
        )}
        <OptionGroups groups={groups} picks={picks} onChange={setPicks} sizeId={sizeId} />
        {gone && (
          <View role="group" aria-label={t('lineEditor.goneOptions')}>
            <Text style={styles.heading}>{t('lineEditor.goneOptions')}</Text>
            <ChoiceButton
              role="checkbox"
              label={(gone.options.modifiers ?? []).join(', ')}
              amount={gone.amount}
              chosen={keepsGone}
              onPress={() => setKeepsGone(!keepsGone)}
            />
          </View>
        )}
        {canNoteLine(line) && (
          <NoteField
            itemId={itemId}
            note={note}
            onChange={setNote}
            allergy={allergy}
            onAllergy={setAllergy}
          />
        )}
        <AllergensNote item={known} />
        {canDiscountLine(line) && (
          <LineDiscountField
            of={lineGross(edited)}
            discount={discountOfLine(edited)}
            onChange={setDiscount}
            orderWith={(next) =>
              changeDraft(getCart(), line.id, (now) =>
                applyLinePatch(now, { ...patch, ...NO_LINE_DISCOUNT, ...next }),
              )
            }
          />
        )}
        {/* The amount needs the room at the foot. */}
        {isPhone && splitButton}
      </View>
    </ModalSheet>
  );
}

const sizeOfLine = ({ name, variantLabel, itemVariantId, basePrice }: NewCartLine): SizeOfLine => ({
  name,
  variantLabel,
  itemVariantId,
  basePrice,
});

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  heading: { marginBottom: 8, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  save: { flex: 1 },
});
