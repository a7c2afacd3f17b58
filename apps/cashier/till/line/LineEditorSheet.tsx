import { canDiscountLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import {
  groupsFallingShort,
  type OptionSelection,
  selectionFromIds,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { CatalogItem, ModifierGroup } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { changeDraft, isSent } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { followLineDiscount } from '../../cart/followDiscount';
import {
  applyLinePatch,
  canSplitOne,
  discountOfLine,
  type LinePatch,
  NO_LINE_DISCOUNT,
  splitOne,
} from '../../cart/linePatch';
import { chosenOptions } from '../../cart/newLine';
import { useCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import { canNoteLine } from '../../order/lineNote';
import { recordRecentNote } from '../../order/recentNotes';
import { secureUuidV4 } from '../../platform/random';
import { LineDiscountField } from '../discount/LineDiscountField';
import { useRemoveWithUndo } from '../order/useRemoveWithUndo';
import { closeSheet, openSheet } from '../sheets';
import { ChoiceButton } from './ChoiceButton';
import { NoteField } from './NoteField';
import { OptionGroups, type OptionPicks } from './OptionGroups';

const NO_GROUPS: readonly ModifierGroup[] = [];

export function LineEditorSheet({ lineId }: { lineId: string }) {
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));
  const { itemsById } = useCatalog();
  const item = itemsById.get(line?.itemId ?? '');
  return line ? <OpenSheet line={line} item={item} groups={item?.modifier_groups ?? NO_GROUPS} /> : null;
}

/** Changes what is special about a draft. */
function OpenSheet(props: { line: CartLine; item?: CatalogItem; groups: readonly ModifierGroup[] }) {
  const { line, item, groups } = props;
  const t = useT();
  const toast = useToast();
  const removeWithUndo = useRemoveWithUndo();
  const locale = langToLocale(useCurrentLang());
  const size = line.itemVariantId;
  const [before] = useState<OptionSelection>(() => selectionFromIds(groups, line.modifierIds ?? []));
  const [picks, setPicks] = useState<OptionPicks>({
    selection: before,
    quantities: line.modifierQuantities ?? {},
  });
  const [note, setNote] = useState(line.note ?? '');
  const [allergy, setAllergy] = useState(line.allergy === true);
  const [discount, setDiscount] = useState(() => discountOfLine(line));

  const patch: LinePatch = {
    // A line from elsewhere may name options that the catalog doesn't have: these stay.
    ...(groups.length
      ? chosenOptions(groups, picks.selection, picks.quantities, locale)
      : {
          modifiers: line.modifiers,
          modifierIds: line.modifierIds,
          modifierQuantities: line.modifierQuantities,
        }),
    note,
    allergy,
    ...discount,
    priceDelta:
      selectionPriceDelta(groups, picks.selection, picks.quantities, size) -
      selectionPriceDelta(groups, before, line.modifierQuantities, size),
  };

  /** It may have gone to the kitchen while the sheet was open. */
  const change = (refusalKey: string, move: () => void) => {
    if (isSent(getCart(), line.id)) toast.show(t(refusalKey), { tone: 'warn' });
    else move();
    closeSheet();
  };
  const save = () =>
    change('toast.confirmedNotEditable', () => {
      changeCart((cart) => changeDraft(cart, line.id, (now) => applyLinePatch(now, patch)));
      void recordRecentNote(note);
    });
  const changeParts = (bundle: CatalogItem) => {
    save();
    if (!isSent(getCart(), line.id)) {
      openSheet({ kind: 'bundle', item: bundle, name: line.name, lineId: line.id });
    }
  };
  const split = () =>
    change('toast.confirmedNotEditable', () => {
      changeOrder((cart) => splitOne(cart, line.id, patch, secureUuidV4()));
      void recordRecentNote(note);
      toast.show(t('toast.itemSplitOff'));
    });
  const remove = () => change('toast.confirmedNotRemovable', () => removeWithUndo(line));

  const edited = followLineDiscount(applyLinePatch(line, patch));

  return (
    <ModalSheet
      open
      title={line.name}
      width={640}
      avoidKeyboard
      onClose={closeSheet}
      footer={
        <>
          <GhostButton tone="danger" icon={I.Trash} onPress={remove}>
            {t('lineEditor.remove')}
          </GhostButton>
          {canSplitOne(line) && (
            <GhostButton icon={I.Split} onPress={split}>
              {t('lineEditor.splitOne')}
            </GhostButton>
          )}
          <PrimaryCta
            label={t('common.save')}
            amount={lineGross(edited) - lineDiscountGross(edited)}
            disabled={groupsFallingShort(groups, picks.selection).length > 0}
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
        <OptionGroups groups={groups} picks={picks} onChange={setPicks} sizeId={size} />
        {canNoteLine(line) && <NoteField note={note} onChange={setNote} />}
        <ChoiceButton
          role="checkbox"
          label={t('lineEditor.allergy')}
          amount={0}
          chosen={allergy}
          onPress={() => setAllergy(!allergy)}
        />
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
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  save: { flex: 1 },
});
