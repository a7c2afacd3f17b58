/*
 * Draws the sheet that turns a typed name and a price into an item on the server, then empties
 * itself for the next one. What is typed lives in the form store of `quickItemForm`, while the
 * sheet keeps only the last item added and the name accepted as a duplicate. Every edit goes
 * through `change`, and the main button resends, accepts a name or adds, depending on that state.
 * With a scanned code it also searches the catalog for goods that could take the code or be
 * restored, and those ways end in `onListed` instead of `onCreated`.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { pickCategoryName } from '../../api/catalog/categories';
import { createItem, patchItem } from '../../api/catalog/itemWrites';
import { apiErrorCode, leftUnanswered } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clampText } from '../../i18n/textLimits';
import { GhostButton } from '../../kit/controls/GhostButton';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { Segmented } from '../../kit/settings/Segmented';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { useCan } from '../../session/permissions/useCan';
import { catalogLists } from '../catalogStore';
import { ChipChoice } from '../editor/info/ChipChoice';
import { sameNameItems, sameNameLine } from '../editor/itemNames';
import { useSoldSoFar } from '../editor/outlets/useSoldSoFar';
import { useItemRemoval } from '../menu/itemRemoval';
import { useCatalog } from '../useCatalog';
import { itemWritten } from '../visibilitySignal';
import { deletedWithCode } from './deletedWithCode';
import { goodsWithoutCode } from './goodsWithoutCode';
import {
  changeQuickItem,
  classOf,
  nextQuickItem,
  quickItemBody,
  startQuickItem,
  useQuickItem,
} from './quickItemForm';

/**
 * The refusal that means another item already has the code. Where `onListed` is there to handle
 * it, neither adding nor giving a code shows it as an error.
 */
const isTaken = (failure: unknown) => apiErrorCode(failure) === 'barcode_conflict';

const UNDO_MS = 8_000;

/**
 * The ids also end the translation keys, so a new one needs its text under `service.`, too.
 */
const CLASSES = ['service', 'goods'] as const;
/**
 * Sent as they stand: `quickItemBody` casts the choice to the wire type, so the compiler won't
 * notice a wrong one there.
 */
const HALAL = ['certified', 'self_declared_halal', 'contains_non_halal'] as const;

/** A new item in a hurry: a name, a price, and it is sold. The sheet stays for the next one until it is closed. */
export function QuickItemSheet(props: {
  name?: string;
  /** As it was scanned. */
  barcode?: string;
  /**
   * Only starts the form. The sheet then goes by `item.isDayPass`, which differs from this while
   * an earlier unanswered item is still in the form.
   */
  isDayPass?: boolean;
  /** It has come for the shelf, so it may be something that is counted and never sold, such as milk for the kitchen. */
  isForStock?: boolean;
  onClose: () => void;
  /**
   * Called after each item the server has confirmed, so several times if the sheet stays open.
   */
  onCreated?: (item: CatalogItem) => void;
  /** The code belongs to goods on the list: it was given to them here, or somebody has entered them meanwhile. */
  onListed?: () => void | Promise<void>;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = useLocale();
  const { categories } = useCatalog();
  // Empty until the catalog is there; until then no namesake is found and nothing is offered for
  // the code.
  const items = useStore(catalogLists)?.items ?? [];
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'quickItem.errors.failed' });
  const [added, setAdded] = useState<{ name: string; item: CatalogItem } | null>(null);
  const soldSoFar = useSoldSoFar()(added?.item);
  // The name itself and not a flag, so that another name is asked about again: accepting "Teh
  // Botol" says nothing about "Teh Botol 2".
  const [accepted, accept] = useState('');
  const item = useQuickItem();
  // Nobody asks a barber whether the pomade is halal.
  const soldBeside = useTillOutlet()?.vertical === 'service';
  const mayRestore = useCan('menu.item.archive');
  const { restore } = useItemRemoval();
  const { name = '', barcode = '', isDayPass, isForStock = false, onListed } = props;
  // Starts the form over when one of the three changes, except while an item is unanswered. The
  // form may then hold another code than the prop, which is why everything below reads
  // `item.barcode`.
  useEffect(() => startQuickItem({ name, barcode, isDayPass }), [name, barcode, isDayPass]);

  // Undefined for a barcode, a day pass or an `fnb` outlet, and then the choice between service
  // and goods isn't shown.
  const cls = classOf(item);
  // An unanswered item stays locked after the attempt is over, because a resend has to carry the
  // same content under the same event id.
  const isLocked = busy || item.isUnanswered === true;
  const typed = item.name.trim();
  const [namesake] = sameNameItems(typed, items);
  // `accepted` begins empty, so without the first check an empty name would count as accepted.
  const isAccepted = typed !== '' && accepted === typed;
  // The code may belong to goods that are listed without one, or were deleted.
  const candidates = item.barcode !== '' && onListed && !isLocked ? items : [];
  const isWanted = (each: CatalogItem) => each.is_sellable || (isForStock && each.is_inventory_tracked);
  // Nothing is found for a name key under three letters. Exact names come before those that merely
  // contain it, four at most.
  const uncoded = goodsWithoutCode(typed, candidates, isWanted);
  const gone = deletedWithCode(item.barcode, candidates);
  // Only the latest deleted one counts. If it isn't of the kind this sheet is for, the result is
  // false or undefined and nothing is offered.
  const deleted = (isForStock ? gone?.is_inventory_tracked : gone?.is_sellable) && gone;

  // The note on the last item and the error are about what was there before the edit, so both go
  // with the first change.
  const change = (part: Parameters<typeof changeQuickItem>[0]) => {
    setAdded(null);
    setError(null);
    changeQuickItem(part);
  };
  // Sends the form as it was when the button was drawn, including its event id.
  const add = () =>
    attempt(async () => {
      try {
        const made = await createItem(quickItemBody(item));
        itemWritten();
        // `typed` still has the name of this item after the next line has emptied the form.
        setAdded({ name: typed, item: made });
        // Gives the next item an event id of its own and keeps only category and class.
        nextQuickItem();
        props.onCreated?.(made);
      } catch (failure) {
        // Nothing was made, so the caller goes on with the goods that have the code. Without
        // `onListed` it is shown like other errors.
        if (onListed && isTaken(failure)) return onListed();
        // Decides whether the form is locked for a resend; whether an earlier try went unanswered
        // counts, too.
        changeQuickItem({ isUnanswered: leftUnanswered(failure, item.isUnanswered) });
        throw failure;
      }
    });
  // Pressed in the toast, perhaps when the sheet is gone, so it reports in a toast of its own and
  // not through `attempt`.
  const takeBack = async (id: string, name: string) => {
    try {
      await patchItem(id, { barcode: '' });
      itemWritten();
      toast.show(t('quickItem.codeTakenBackTpl', { item: name }), { tone: 'success', wrap: true });
    } catch (failure) {
      toast.show(translateApiError(failure, t), { tone: 'danger', wrap: true });
    }
  };
  // Puts the scanned code on listed goods instead of making an item. `uncoded` and `item` are
  // those of the render in which the chip was pressed, so the name is still found after `onListed`
  // has refreshed the list.
  const giveCode = (id: string) =>
    attempt(async () => {
      let isGiven = true;
      try {
        await patchItem(id, { barcode: item.barcode });
      } catch (failure) {
        // Other failures end here, before anything is announced.
        if (!isTaken(failure)) throw failure;
        isGiven = false;
      }
      // Also after a conflict, since somebody else has then changed the catalog.
      itemWritten();
      await onListed?.();
      // This code went to other goods, so there is nothing to announce or undo.
      if (!isGiven) return;
      // Of the wrong goods, each scan would ask their price from now on.
      const name = pickName(uncoded.find((each) => each.id === id)!, locale);
      toast.show(t('quickItem.codeGivenTpl', { item: name }), {
        tone: 'success',
        ms: UNDO_MS,
        action: { label: t('itemRemoval.undo'), onPress: () => void takeBack(id, name) },
      });
    });
  // Unanswered comes first, since the item may have reached the list by now and would be its own
  // namesake. Otherwise a listed name takes two presses: "teh  botol" beside "Teh Botol" is
  // accepted by the first and sent by the second.
  const [label, press] = item.isUnanswered
    ? ['quickItem.again', add]
    : isAccepted
      ? ['quickItem.addAnyway', add]
      : ['quickItem.add', namesake ? () => accept(typed) : add];

  // A price of "" or "000" is the number 0 and keeps the button disabled. The event id is the key
  // of the name field, so each new item mounts a fresh one, which takes the focus if its name is
  // empty. While locked, the name and price stay visible but can't be edited, and the choices
  // disappear.
  return (
    <ButtonSheet
      busy={busy}
      onClose={props.onClose}
      title={t(item.isDayPass ? 'quickItem.dayPass' : 'quickItem.title')}
      subtitle={item.barcode ? t('quickItem.barcodeTpl', { code: item.barcode }) : undefined}
      width={480}
      label={t(label)}
      disabled={!typed || !Number(item.price)}
      onPress={press}
    >
      {added && (
        <Text role="status" style={[styles.note, { color: theme.tonesGreen.fg }]}>
          {t('quickItem.addedTpl', { name: added.name })}
        </Text>
      )}
      {soldSoFar && <SubText style={styles.places}>{soldSoFar}</SubText>}
      {deleted && (
        <FormPart label={t('quickItem.deleted')}>
          {mayRestore ? (
            <GhostButton onPress={() => void attempt(async () => (await restore(deleted)) && onListed?.())}>
              {t('quickItem.restoreTpl', { item: sameNameLine(deleted, '', locale) })}
            </GhostButton>
          ) : (
            <SubText style={styles.places}>
              {t('quickItem.managerRestoresTpl', { item: sameNameLine(deleted, '', locale) })}
            </SubText>
          )}
        </FormPart>
      )}
      <FormPart label={t('catalogItemEditor.field.name')}>
        <TextField
          key={item.eventId}
          purpose="itemName"
          value={item.name}
          onChangeText={(text) => change({ name: clampText(text, 'itemName') })}
          accessibilityLabel={t('catalogItemEditor.field.name')}
          editable={!isLocked}
          autoFocus={item.name === ''}
        />
      </FormPart>
      {cls && !isLocked && (
        <Segmented
          full
          options={CLASSES.map((id) => ({ id, label: t(`service.${id}`) }))}
          value={cls}
          onChange={(id) => change({ cls: id })}
        />
      )}
      {isAccepted && namesake && (
        <Text role="alert" style={[styles.note, { color: theme.tonesGold.fg }]}>
          {t('quickItem.sameNameTpl', { item: sameNameLine(namesake, '', locale) })}
        </Text>
      )}
      {uncoded.length > 0 && (
        <FormPart label={t('quickItem.giveCode')}>
          <ChipChoice
            options={uncoded.map((each) => ({ id: each.id, label: sameNameLine(each, '', locale) }))}
            value=""
            onChange={giveCode}
          />
        </FormPart>
      )}
      <FormPart label={t('quickItem.price')}>
        <PadAmountTile
          title={t('quickItem.price')}
          value={item.price}
          onChange={(price) => change({ price })}
          disabled={isLocked}
        />
      </FormPart>
      {!isLocked && !item.isDayPass && categories.length > 0 && (
        <FormPart label={t('catalogItemEditor.field.category')}>
          <ChipChoice
            options={categories.map((each) => ({ id: each.id, label: pickCategoryName(each, locale) }))}
            value={item.categoryId}
            none={t('catalogItemEditor.category.none')}
            onChange={(categoryId) => change({ categoryId })}
          />
        </FormPart>
      )}
      {!isLocked && item.barcode === '' && cls !== 'service' && !soldBeside && (
        <FormPart label={t('catalogItemEditor.field.halal')}>
          <ChipChoice
            options={HALAL.map((id) => ({ id, label: t(`catalogItemEditor.halal.${id}`) }))}
            value={item.halalStatus}
            onChange={(halalStatus) => change({ halalStatus })}
          />
        </FormPart>
      )}
      <ProblemText style={styles.note}>{problem}</ProblemText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  note: { marginBottom: 12, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  places: { marginBottom: 12, fontSize: 14, lineHeight: 20 },
});
