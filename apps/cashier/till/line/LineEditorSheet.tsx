/*
 * Edits one cart line in a sheet. The fields are gathered into a patch by `useLineEdit`, and
 * `OpenSheet` shows the line as it would become. `useLineMoves` holds what the buttons do with
 * that patch: each move closes the sheet, checks the live cart for whether the line has been sent,
 * and only then changes it. Saving may first have to ask about a low price. Buttons that lead to
 * another sheet start a save before they open it.
 */
import { canDiscountLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { swapGoods } from '../../cart/addItem';
import { changeDraft, isSent } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import {
  applyLinePatch,
  canSplitOne,
  dearerSince,
  discountOfLine,
  joinAgain,
  NO_LINE_DISCOUNT,
  splitOne,
} from '../../cart/linePatch';
import { canOrderAhead } from '../../cart/stockGuard';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { BeginsChoice } from '../../membership/sale/BeginsChoice';
import { canNoteLine } from '../../order/lineNote';
import { paidAgain } from '../../order/paidAgain';
import { recordRecentNote } from '../../order/recentNotes';
import { secureUuidV4 } from '../../platform/random';
import { PeoplePick } from '../../service/people/PeoplePick';
import { LineDiscountField } from '../discount/LineDiscountField';
import { useRemoveWithUndo } from '../order/useRemoveWithUndo';
import { closeSheet, openSheet } from '../sheets';
import { AllergensNote } from './AllergensNote';
import { ChoiceButton } from './ChoiceButton';
import type { GoneOptions } from './goneOptions';
import { NoteField } from './NoteField';
import { OptionGroups } from './OptionGroups';
import { OwnPriceField } from './OwnPriceField';
import { SizeChoice } from './SizeChoice';
import { type LineToEdit, useLineEdit } from './useLineEdit';
import { needsWordNow, useLowPrice } from './useLowPrice';

/** With `goOn`, that follows once the line is saved. */
export function LineEditorSheet({ lineId, goOn }: { lineId: string; goOn?: () => void }) {
  // Follows the cart, so the editor disappears by itself when the line does.
  const line = useCart((cart) => cart.order.find(({ id }) => id === lineId));
  // Two separate lookups, and either may find nothing. The size, day, bundle and member controls
  // need `item`, while the allergens are shown from `known`.
  const { itemsById, knownItemsById } = useCatalog();
  const id = line?.itemId ?? '';
  // The key gives each line an editor of its own; without it, what was typed for one line would
  // carry over to the next.
  return line ? (
    <OpenSheet key={lineId} line={line} item={itemsById.get(id)} known={knownItemsById.get(id)} goOn={goOn} />
  ) : null;
}

/** Changes what is special about a draft. */
function OpenSheet({ goOn, ...props }: LineToEdit & { goOn: (() => void) | undefined }) {
  const { line, item, known } = props;
  const { itemId = '' } = line;
  const t = useT();
  const locale = useLocale();
  const isPhone = useIsPhone();
  const edit = useLineEdit(props);
  // `typed` fills the fields, `patch` is what gets applied to the line, and `edited` is the line
  // that supplies the title, the amount to pay and the base of the discount.
  const { typed, change, patch, edited } = edit;
  const { save, changeParts, split, remove, payNormally } = useLineMoves(props, edit);

  // Placed by screen: in the footer beside the other buttons, or at the end of the body on a
  // phone. It is false for a line that can't be split, which draws nothing.
  const splitButton = canSplitOne(line) && (
    <GhostButton icon={I.Split} onPress={split}>
      {t('lineEditor.splitOne')}
    </GhostButton>
  );

  // The amount beside the save label comes from `edited`, so it follows the fields before anything
  // reaches the cart: 40000 gross with 5000 off reads 35000. Saving stays disabled while
  // `fallsShort` holds.
  return (
    <ModalSheet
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
            disabled={edit.fallsShort}
            onPress={() => void save(goOn)}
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
        {patch.people && (
          <PeoplePick
            label={t(line.cls === 'service' ? 'people.who' : 'people.sells')}
            people={patch.people}
            onChange={(people) => change({ people })}
          />
        )}
        {patch.own && (
          <OwnPriceField
            name={line.name}
            least={patch.own.minPrice}
            price={patch.own.price}
            onChange={(price) => change({ price })}
          />
        )}
        {item?.member && (
          <GhostButton
            icon={I.User}
            onPress={() => {
              // When no price question comes up, `save` has closed this sheet by the time it
              // returns. Opening the other sheet first would get that one closed instead.
              save();
              openSheet({ kind: 'memberOwner', lineId: line.id });
            }}
          >
            {line.member?.beneficiary?.name ?? t('mbr.line.whose')}
          </GhostButton>
        )}
        {item?.member && <BeginsChoice line={line} />}
        {line.paketUse && <GhostButton onPress={payNormally}>{t('paketSesi.payNormally')}</GhostButton>}
        {item && typed.size && (
          <SizeChoice
            item={item}
            sizes={edit.sizes}
            chosen={typed.size}
            priced={edit.priced}
            onChange={(size) => change({ size })}
          />
        )}
        {item && canOrderAhead(item) && !line.serialNos?.length && (
          <GhostButton
            icon={I.Calendar}
            onPress={() => {
              // Saves ahead of opening, as for the owner above. The day sheet finds the line in
              // the cart by its id and knows nothing of the fields here.
              void save();
              openSheet({ kind: 'day', lineId: line.id });
            }}
          >
            {line.preorderMark
              ? t('preorderCart.ready', { day: dayLabel(line.preorderMark.readyDate, locale) })
              : t('preorderCart.make')}
          </GhostButton>
        )}
        <OptionGroups
          groups={edit.groups}
          picks={typed.picks}
          onChange={(picks) => change({ picks })}
          sizeId={edit.sizeId}
        />
        {edit.gone && (
          <GoneChoice
            gone={edit.gone}
            isKept={typed.keepsGone}
            onChange={(keepsGone) => change({ keepsGone })}
          />
        )}
        {canNoteLine(line) && (
          <NoteField
            itemId={itemId}
            note={typed.note}
            onChange={(note) => change({ note })}
            allergy={typed.allergy}
            onAllergy={(allergy) => change({ allergy })}
          />
        )}
        <AllergensNote item={known} />
        {canDiscountLine(line) && (
          <LineDiscountField
            name={edited.name}
            of={lineGross(edited)}
            discount={discountOfLine(edited)}
            onChange={(discount) => change({ discount })}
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

/** What a press makes of the line; the sheet closes with it. */
function useLineMoves({ line, item }: LineToEdit, edit: ReturnType<typeof useLineEdit>) {
  // `line` and `patch` are as of the last render. The moves therefore look at the cart again when
  // pressed, and change the line they find there.
  const { typed, patch, sizeId } = edit;
  const { itemId = '' } = line;
  const t = useT();
  const toast = useToast();
  const removeWithUndo = useRemoveWithUndo();
  const low = useLowPrice();

  /** It may have gone to the kitchen while the sheet was open. */
  const unlessSent = (refusalKey: string, move: () => void) => {
    // What follows may open another one.
    closeSheet();
    // Asks the store, not the rendered line. On a refusal the move is dropped and the toast gives
    // the reason; the sheet is closed by then, so the edits go with it.
    if (isSent(getCart(), line.id)) toast.show(t(refusalKey), { tone: 'warn' });
    else move();
  };
  /** Another size may be gone. */
  const whenThere = (qty: number, move: () => void) => {
    // Only a changed size goes through `swapGoods`, which is handed the move to run. `qty` is how
    // many pieces change size: the whole line for a save, 1 for a split. Other edits run the move
    // at once.
    if (patch.size && item) swapGoods(line.id, item, { sizeId, qty }, move);
    else move();
  };
  // Tries the patch on the rendered line first, to learn whether its price needs somebody's word
  // while the sheet is still open. `goOn` comes last, inside the move, so a withheld word or a
  // line already sent keeps it from running.
  const save = async (goOn?: () => void) => {
    const asked = applyLinePatch(line, patch);
    const word = needsWordNow(asked) ? await low.ask(asked) : undefined;
    // `null` ends the save with the sheet still open and the edits in place. `undefined` means
    // that nobody had to be asked, and the save goes on.
    if (word === null) return;
    // The word is kept within the own price, so it is added only when the patch has one. Copies
    // are made because `patch` belongs to the edit state.
    const agreed = word && patch.own ? { ...patch, own: { ...patch.own, minPriceApproval: word } } : patch;
    unlessSent('toast.confirmedNotEditable', () => {
      whenThere(line.qty, () => {
        // Applies the patch to the line as it is in the cart now. Storing `asked` would bring back
        // the rendered line, which may be out of date after waiting for an answer.
        changeOrder((cart) => changeDraft(cart, line.id, (now) => applyLinePatch(now, agreed)));
        goOn?.();
      });
      // Stands outside `whenThere`, so it doesn't wait for a size swap.
      void recordRecentNote(typed.note, itemId);
    });
  };
  const changeParts = (bundle: CatalogItem) => {
    // Saving goes first because it closes the open sheet. For a line already sent it shows the
    // refusal, and the check below then keeps the bundle sheet from opening.
    void save();
    if (!isSent(getCart(), line.id)) {
      openSheet({ kind: 'bundle', item: bundle, name: line.name, lineId: line.id });
    }
  };
  const split = () =>
    unlessSent('toast.confirmedNotEditable', () => {
      whenThere(1, () => {
        // Made here and not inside the cart change, because the price check and the undo must name
        // the same new line afterwards.
        const splitId = secureUuidV4();
        changeOrder((cart) => splitOne(cart, line.id, patch, splitId));
        // Another size or an own price accounts for a different price by itself, so only a split
        // without them is checked for having become dearer.
        const isSame = !patch.size && !patch.own;
        // The cart is read after the split, while `line` is still the one from before it. No price
        // means nothing to warn of, and the plain toast follows.
        const price = isSame ? dearerSince(getCart(), line, splitId) : undefined;
        if (price === undefined) return toast.show(t('toast.itemSplitOff'));
        toast.show(t('toast.splitDearerTpl', { price: fmtIDR(price) }), {
          tone: 'warn',
          ms: 6000,
          wrap: true,
          action: {
            label: t('order.undo'),
            // Needs both: the line as it was before the split, and the id of the one to join to it
            // again.
            onPress: () => changeCart((cart) => joinAgain(cart, line, splitId)),
          },
        });
      });
      void recordRecentNote(typed.note, itemId);
    });
  // Takes the line without the edits typed in the sheet, since they never reached the cart.
  const remove = () => unlessSent('toast.confirmedNotRemovable', () => removeWithUndo(line));
  // Leaves the typed edits out and works on the current draft alone. `paketDeclined` comes after
  // the spread, so it is true whatever `paidAgain` returns.
  const payNormally = () =>
    unlessSent('toast.confirmedNotEditable', () =>
      changeOrder((cart) =>
        changeDraft(cart, line.id, (now) => ({ ...paidAgain(now), paketDeclined: true })),
      ),
    );
  return { save, changeParts, split, remove, payNormally };
}

/** What the guest gets although the menu no longer has it, until somebody takes it away. */
function GoneChoice(props: { gone: GoneOptions; isKept: boolean; onChange: (isKept: boolean) => void }) {
  // One checkbox stands for all the gone options, so they are kept or dropped together. Two of
  // them read “A, B” with a single amount.
  const { gone, isKept } = props;
  const t = useT();
  return (
    <View role="group" aria-label={t('lineEditor.goneOptions')}>
      <Text style={styles.heading}>{t('lineEditor.goneOptions')}</Text>
      <ChoiceButton
        role="checkbox"
        label={(gone.options.modifiers ?? []).join(', ')}
        amount={gone.amount}
        chosen={isKept}
        onPress={() => props.onChange(!isKept)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingVertical: 4 },
  heading: { marginBottom: 8, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  save: { flex: 1 },
});
