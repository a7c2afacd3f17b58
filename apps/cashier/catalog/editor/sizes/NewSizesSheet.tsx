/*
 * Collects new sizes from presets or own names, with prices and perhaps counts, and creates them
 * in a single request. The form holds the rows, the event id and whether an answer is still owed;
 * names in use, stock left over and prices that end are worked out anew from it and the item in
 * each render. Changes to the rows pass through `change`, which also clears old messages. `send`
 * closes the form on success, and on failure decides whether the next press repeats the same
 * request or makes a new one.
 */
import { absorbTarget, unnamedSize } from '@meradin/domain/catalog/onlySize';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { generateVariants } from '../../../api/catalog/itemWrites';
import { isNetworkFailure, leftUnanswered } from '../../../api/http/errors';
import { translateApiError } from '../../../api/http/translateApiError';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { refreshInventoryLevelsCache } from '../../../api/stock/inventoryLevels';
import { getStockMap } from '../../../api/stock/stockMap';
import { newClientEventId } from '../../../api/write/clientEventId';
import type { Translate } from '../../../i18n/translate';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { fmtIDR } from '../../../kit/format/money';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { ProblemText } from '../../../kit/text/ProblemText';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useToast } from '../../../kit/toast/useToast';
import { useCan } from '../../../session/permissions/useCan';
import { localizedVariantName } from '../../variantLabel';
import { itemWritten } from '../../visibilitySignal';
import { NewChoice } from '../info/NewChoice';
import { useEditorText } from '../useEditorText';
import { KeptSizeRow, NewSizeRow } from './NewSizeRow';
import { sizePresetsFor } from './sizePresetsFor';
import {
  addCustomSize,
  buildGenerateBody,
  hasSize,
  type SizeRow,
  sizeKey,
  soldTodayFirst,
  toggleSize,
} from './sizeRows';
import { useSizesForm } from './useSizesForm';

/** Several sizes with their prices, made in one go. */
export function NewSizesSheet({ item }: { item: CatalogItem }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const toast = useToast();
  const { form, setForm, close } = useSizesForm();
  const { busy, error, setError, attempt } = useAttempt();
  const [taken, setTaken] = useState('');
  const outlet = useTillOutlet();
  const mayCount = useCan('inventory.adjust') && item.is_inventory_tracked;
  // Undefined as long as counting isn't allowed or the outlet isn't known. No stock is looked up
  // then, and the body is built without an outlet.
  const countedAt = mayCount ? outlet?.id : undefined;
  // Whoever may not change prices gives each size that of the item.
  const mayPrice = useCan('menu.item.price_edit');
  // This has to stay below the hooks: React needs the same ones in each render, whether the sheet
  // is open or not.
  if (!form?.isOpen) return null;

  const { rows } = form;
  // Archived sizes count for nothing below: they block no name and lend no price.
  const live = (item.variants ?? []).filter(({ archived_at }) => !archived_at);
  const absorbed = absorbTarget(live);
  const whole = unnamedSize(live);
  // When the present size is to go on as one of the new ones, its name blocks nothing, so the set
  // of names is empty.
  const named = absorbed ? [] : live;
  const names = new Set(named.map((size) => sizeKey(localizedVariantName(size.name_localized))));
  // A price of 0 becomes empty text, so a new row then starts without a price instead of with a
  // zero.
  const basePrice = String(item.unit_price_minor || '');
  // What was sent without an answer may be on the menu by now, and is asked for again as it was.
  const namesInUse = form.isUnanswered ? new Set<string>() : names;
  // The order matters when a size is absorbed: the first row is taken as the one that carries it
  // on.
  const inOrder = absorbed ? soldTodayFirst(rows, item.unit_price_minor) : rows;
  const body = buildGenerateBody(inOrder, namesInUse, countedAt, form.keptText);
  // What is sold today goes on as this one. Alone, it would leave nobody a choice.
  const successor = absorbed && inOrder[0];
  const isLonely = successor !== undefined && rows.length === 1;
  // What was counted goes on as that one, less what is said to be of other sizes.
  const counted = countedAt && whole && getStockMap(countedAt).get(item.id);
  // An empty count adds 0, and the successor's own is left out. With 20 in stock and 5 and 3
  // entered for two other sizes, 12 are left; with 25 entered for others it is 0, not a negative
  // number.
  const ofOthers = rows.reduce((sum, row) => sum + (row === successor ? 0 : Number(row.stockText)), 0);
  // Never counted gives undefined and not 0, since the rows show a dash for the one and a number
  // for the other.
  const left = counted && !counted.neverCounted ? Math.max(0, counted.quantity - ofOthers) : undefined;
  const ending = pricesThatStayBehind(item, live, rows, t);
  // A request without an answer may have gone through. The rows stay as they were sent, so that
  // the repeat under the same event id has the same content.
  const isLocked = busy || form.isUnanswered === true;

  const change = (next: readonly SizeRow[]) => {
    setTaken('');
    setError(null);
    setForm({ ...form, rows: next });
  };
  // A name is refused if a present size or a row of this sheet has it already, compared by key.
  // The result tells the caller whether it was added.
  const addOwn = (name: string) => {
    const isTaken = names.has(sizeKey(name)) || hasSize(rows, name);
    if (isTaken) setTaken(name);
    else change(addCustomSize(rows, name, basePrice));
    return !isTaken;
  };
  const send = () =>
    attempt(async () => {
      if (!body) return;
      try {
        // The event id comes from the form and not from this press, so a repeat after a lost
        // answer carries the id of the first try.
        const made = await generateVariants(item.id, { ...body, client_event_id: form.eventId });
        setForm(undefined);
        itemWritten();
        // Stock is fetched again only if the body named an outlet. Nobody waits for it, so the
        // message appears at once.
        if (body.stock_outlet_id) void refreshInventoryLevelsCache(body.stock_outlet_id);
        // The sizes exist even if some of their counts weren't booked. That is still a success,
        // but told in the tone of a warning.
        const isSkipped = (made.stock_skipped_ids ?? []).length > 0;
        toast.show(
          t(isSkipped ? 'variantStock.skipped' : 'catalogItemEditor.generateSizes.doneTpl', {
            n: rows.length,
          }),
          { tone: isSkipped ? 'warn' : 'success', wrap: true },
        );
      } catch (failure) {
        const isUnanswered = leftUnanswered(failure, form.isUnanswered);
        // Without an answer the id is kept, for the same request goes out again. After a clear
        // refusal the rows are open to changes once more, and what is sent next is a new request
        // with its own id.
        const eventId = isUnanswered ? form.eventId : newClientEventId();
        setForm({ ...form, eventId, isUnanswered });
        // Thrown on so that `attempt` learns of the failure too; the form has been updated by
        // then.
        throw failure;
      }
    });

  // One message at a time, a failed request before a refused name. The last case matters when
  // `error` is empty but the form still says that an answer is owed.
  const trouble = isNetworkFailure(error)
    ? t('phone.itemEditor.sizes.offline')
    : error !== null
      ? translateApiError(error, t, 'phone.itemEditor.sizes.failed')
      : taken
        ? t('phone.itemEditor.sizes.existingRow', { size: taken })
        : form.isUnanswered
          ? t('phone.itemEditor.sizes.offline')
          : '';
  return (
    <ButtonSheet
      busy={busy}
      onClose={close}
      title={t('catalogItemEditor.variants.add')}
      subtitle={t(
        mayPrice ? 'catalogItemEditor.generateSizes.hint' : 'catalogItemEditor.generateSizes.samePrice',
      )}
      subtitleLines={3}
      width={520}
      disabled={!body || isLonely}
      label={
        form.isUnanswered
          ? t('catalogItemEditor.generateSizes.again')
          : rows.length === 0
            ? t('catalogItemEditor.variants.add')
            : t('catalogItemEditor.generateSizes.submitTpl', { n: rows.length })
      }
      onPress={() => void send()}
    >
      <View style={styles.chips}>
        {sizePresetsFor(t, item).map((label) => {
          // A preset that is on the menu already stays visible but can't be pressed. One chosen in
          // this sheet is taken out again by a second press.
          const isThere = names.has(sizeKey(label));
          return (
            <SelectChip
              key={label}
              testID={`gen-size-chip-${label}`}
              label={label}
              accessibilityLabel={isThere ? `${label}, ${t('phone.itemEditor.sizes.existing')}` : label}
              selected={hasSize(rows, label)}
              disabled={isThere || isLocked}
              onPress={() => change(toggleSize(rows, label, basePrice))}
            />
          );
        })}
        {!isLocked && (
          <NewChoice
            label={t('catalogItemEditor.generateSizes.own')}
            limit={(text) => text.slice(0, 40)}
            onAdd={addOwn}
          />
        )}
      </View>
      {rows.map((row, at) => (
        <NewSizeRow
          key={sizeKey(row.label)}
          at={at}
          row={row}
          isLocked={isLocked}
          mayCount={mayCount}
          mayPrice={mayPrice}
          there={row === successor ? left : undefined}
          onChange={(part) => change(rows.map((each) => (each === row ? { ...row, ...part } : each)))}
          onRemove={() => change(rows.filter((each) => each !== row))}
        />
      ))}
      {whole && !absorbed && rows.length > 0 && (
        <KeptSizeRow
          price={whole.unit_price_minor}
          isLocked={isLocked}
          stockText={form.keptText ?? ''}
          there={left}
          onStock={(keptText) => setForm({ ...form, keptText })}
        />
      )}
      {isLonely && (
        <SubText style={styles.note}>
          {t('catalogItemEditor.generateSizes.lonelyTpl', { price: fmtIDR(item.unit_price_minor) })}
        </SubText>
      )}
      {ending !== '' && !isLonely && (
        <Text style={[styles.note, { color: theme.tonesGold.fg }]}>{ending}</Text>
      )}
      <ProblemText style={styles.note}>{trouble}</ProblemText>
    </ButtonSheet>
  );
}

/** A new size has the other prices of one that costs the same. Those of any other price begin without. */
function pricesThatStayBehind(
  { channel_prices, qty_price_tiers, wholesale_price_minor }: CatalogItem,
  live: readonly ItemVariant[],
  rows: readonly SizeRow[],
  t: Translate,
): string {
  // Rows with no price yet are passed over. If the present sizes cost 10000 and 15000, a new one
  // at 15000 finds its match, while one at 12000 is listed as going without.
  const without = rows.filter(
    ({ priceText }) =>
      priceText && !live.some(({ unit_price_minor }) => unit_price_minor === Number(priceText)),
  );
  const fixed = channel_prices.filter(({ is_active, mode }) => is_active && mode === 'fixed');
  // A set, so that a label is named once even if several channel prices lead to it. The quantity
  // tiers add one entry however many there are.
  const prices = new Set([
    ...fixed.map(({ channel }) => t(`channelPrice.of.${channel}`)),
    ...(wholesale_price_minor ? [t('channelPrice.of.wholesale')] : []),
    ...(qty_price_tiers.length > 0 ? [t('morePrices.several')] : []),
  ]);
  // Empty text means that there is nothing to warn of, which the sheet tests before it draws the
  // note.
  if (without.length === 0 || prices.size === 0) return '';
  return t('catalogItemEditor.generateSizes.endsTpl', {
    prices: [...prices].join(', '),
    sizes: without.map(({ label }) => label).join(', '),
  });
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 12 },
  note: { marginTop: 12, fontSize: 14, lineHeight: 20 },
});
