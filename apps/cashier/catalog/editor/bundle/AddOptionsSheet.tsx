/*
 * Lists the sizes that a choice of a bundle doesn't have yet, lets several be ticked and adds them
 * with one upcharge. Ticks and amount live in the options form, while the search text belongs to
 * the open sheet. Offers are built from the catalog, narrowed by the choice's options and the
 * search, and written one after another on sending. The form closes only after the write has
 * succeeded.
 */
import { canBeOption } from '@meradin/domain/catalog/bundleSlot';
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { BundleSlot } from '@meradin/wire/catalog/bundleSlots';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useDeferredValue, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { createBundleSlotOptionOfflineAware, findSlot } from '../../../api/catalog/bundleSlots';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { ListSearch } from '../../../kit/form/ListSearch';
import { fmtNum } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Press } from '../../../kit/Press';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { MutedText, SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useCatalog } from '../../useCatalog';
import { selectableVariants, variantLabel } from '../../variantLabel';
import { useBundleWrite } from './useBundle';
import { type OptionsForm, useOptionsForm } from './useChoiceForm';

/** Ticks what guests may take for a choice, several at once. */
export function AddOptionsSheet({ slots }: { slots: readonly BundleSlot[] }) {
  // The choice is looked up again in each render, so the sheet shows its current options and goes
  // away if the choice does. The key gives each newly opened form an empty search.
  const { form } = useOptionsForm();
  const slot = findSlot(slots, form?.slotId);
  return form && slot ? <OpenSheet key={form.eventId} form={form} slot={slot} /> : null;
}

/**
 * A row of the list. `price` is the size's own and doesn't contain the upcharge.
 */
interface Offer {
  sizeId: string;
  label: string;
  price: number;
}

/** Each size is a row of its own. */
const offersOf = (items: readonly CatalogItem[], locale: string): Offer[] =>
  items.filter(canBeOption).flatMap((item) => {
    // The name of the size is added only where there is more than one: a single size reads “Tea”,
    // two read “Tea — Small” and “Tea — Large”. An item without selectable sizes gives no row.
    const sizes = selectableVariants(item.variants ?? []);
    const name = pickName(item, locale);
    return sizes.map((size, at) => ({
      sizeId: size.id,
      label: sizes.length > 1 ? `${name} — ${variantLabel(size, at, { locale })}` : name,
      price: size.unit_price_minor,
    }));
  });

function OpenSheet({ form, slot }: { form: OptionsForm; slot: BundleSlot }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { items } = useCatalog();
  const { change, close } = useOptionsForm();
  const { busy, attempt } = useAttempt();
  const write = useBundleWrite();
  const [query, setQuery] = useState('');
  // Deferred, so that typing stays quick while a long list is filtered a moment later.
  const wanted = useDeferredValue(query.trim().toLowerCase());
  const offers = useMemo(() => offersOf(items, locale), [items, locale]);
  const shown = useMemo(() => {
    // Sizes that the choice already has aren't offered again. A set keeps the check cheap for each
    // row.
    const taken = new Set(slot.options.map(({ item_variant_id }) => item_variant_id));
    return offers.filter(({ sizeId, label }) => !taken.has(sizeId) && label.toLowerCase().includes(wanted));
  }, [offers, slot.options, wanted]);
  // Separate from `shown`: a tick stays when the search hides its row, and is still counted on the
  // button and sent.
  const { picked } = form;
  // Only told in the line at the button, where 1 and 3 read “1–3”, and 2 and 2 just “2”. They
  // don't limit how many sizes can be ticked.
  const { min_pick: min, max_pick: max } = slot;

  // Makes a new array each time, which is how the list notices the change. A new tick goes to the
  // end, and the sizes are written in that order.
  const toggle = (sizeId: string) =>
    change({ picked: picked.includes(sizeId) ? picked.filter((id) => id !== sizeId) : [...picked, sizeId] });
  const send = () =>
    attempt(async () => {
      // An empty amount becomes 0. The same upcharge goes to all sizes of this sending.
      const upcharge_minor = Number(form.upcharge) || 0;
      // The server knows a size that the choice has already, so that what a failure leaves is simply sent again.
      const isDone = await write(async () => {
        const written = [];
        // One at a time: a failure stops the rest, while the sizes before it stay written.
        for (const item_variant_id of picked) {
          // Made from the form and the size, so a second try sends the same id for the same size.
          // A fresh id here would make a repeat look like a new request.
          const eventId = `${form.eventId}:${item_variant_id}`;
          written.push(
            await createBundleSlotOptionOfflineAware(slot.id, { item_variant_id, upcharge_minor }, eventId),
          );
        }
        return written;
      });
      // Otherwise the sheet stays open with its ticks and amount, ready for another try.
      if (isDone) close();
    });

  // It can't be closed while sending. `scroll` is off because the FlatList scrolls by itself;
  // inside another scroll view it would lose its windowing.
  return (
    <ModalSheet
      scroll={false}
      onClose={busy ? undefined : close}
      title={t('bundles.addOptionTpl', { name: slot.name })}
      width={560}
      footer={
        <View style={styles.foot}>
          <View style={styles.charge}>
            <View style={styles.texts}>
              <Text style={styles.label}>{t('bundles.upchargeLabel')}</Text>
              <SubText style={styles.hint}>{t('bundles.upchargeHint')}</SubText>
            </View>
            <PadAmountTile
              title={t('bundles.upchargeLabel')}
              value={form.upcharge}
              onChange={(upcharge) => change({ upcharge })}
              zeroOk
              disabled={busy}
              style={styles.amount}
            />
          </View>
          <PrimaryCta
            // There from the start, or the list would move below the finger.
            sub={t('bundles.bulkRuleTpl', { n: min === max ? max : `${min}–${max}` })}
            label={picked.length ? t('bundles.bulkAddTpl', { n: picked.length }) : t('bundles.bulkPick')}
            busy={busy}
            disabled={picked.length === 0}
            onPress={() => void send()}
          />
        </View>
      }
    >
      <ListSearch value={query} onChange={setQuery} label={t('bundles.search')} onPaper />
      <FlatList
        data={shown}
        keyExtractor={({ sizeId }) => sizeId}
        extraData={picked}
        keyboardShouldPersistTaps="handled"
        initialNumToRender={10}
        windowSize={5}
        ListEmptyComponent={<MutedText style={styles.none}>{t('bundles.bulkNone')}</MutedText>}
        style={styles.list}
        renderItem={({ item: { sizeId, label, price } }) => {
          // A tick changes `picked` but not `data`, so the rows are drawn anew only because
          // `extraData` carries it.
          const isPicked = picked.includes(sizeId);
          return (
            <Press
              role="checkbox"
              checked={isPicked}
              label={label}
              disabled={busy}
              onPress={() => toggle(sizeId)}
              style={[styles.row, { borderColor: theme.rowRule }]}
            >
              <View
                style={[
                  styles.mark,
                  { borderColor: isPicked ? theme.chosen : theme.chipBorder },
                  isPicked && { backgroundColor: theme.chosen },
                ]}
              >
                {isPicked && <I.Check size={14} strokeWidth={3} color={theme.onChosen} />}
              </View>
              <Text numberOfLines={2} style={styles.name}>
                {label}
              </Text>
              <SubText style={styles.price}>{fmtNum(price)}</SubText>
            </Press>
          );
        }}
      />
    </ModalSheet>
  );
}

/**
 * The list has a fixed height, so the sheet doesn't shrink as the search leaves fewer rows. Digits
 * of equal width keep the prices in line.
 */
const styles = StyleSheet.create({
  list: { height: 360, marginTop: 8 },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  mark: {
    width: 22,
    height: 22,
    borderWidth: 1.5,
    borderRadius: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { flex: 1, fontSize: 15, lineHeight: 19, fontWeight: '600' },
  price: { fontSize: 14, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'] },
  none: { paddingVertical: 40, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  foot: { flex: 1, gap: 12 },
  charge: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 17 },
  amount: { width: 148 },
});
