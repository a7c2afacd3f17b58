/*
 * Shows and prints the goods to fetch for an outlet's parcels. A store outside the components
 * holds the chosen scope and doubles as the switch of the sheet: a scope opens it, null closes it.
 * While it is open, Sheet fetches the list and fetches it again when the orders passed in change,
 * and pickView shapes the answer for the scope. The result, called paper, feeds the totals, the
 * rows and the printer alike, so that all three speak of the same goods.
 */
import type { MarketplaceOrder, PickList } from '@meradin/wire/marketplace/marketplaceOrders';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { fetchPickList } from '../../api/marketplace/marketplaceOrders';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { failedFetch, LOADING_FETCH, okFetch } from '../../kit/load/loadState';
import { useLoadView } from '../../kit/load/useLoadView';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { lineName } from '../returns/outcome';
import { type PickPaper, pickTexts } from './pickTexts';
import { PICK_SCOPES, type PickScope, pickView } from './pickView';
import { printPickList } from './printPickList';

/** Null while it is closed. Survives the turn of a tablet. */
const scope = createStore<PickScope | null>(null);
/**
 * Begins with the whole list, whatever scope was chosen last time.
 */
export const openPickList = () => scope.set('all');
export const closePickList = () => scope.set(null);

/** What to fetch from the shelves, to be read here or taken along on paper. */
export function PickListSheet(props: { outletId: string; orders: readonly MarketplaceOrder[] }) {
  const shown = useStore(scope);
  // Sheet is mounted only while a scope is set, so each opening starts without a list and fetches
  // a new one.
  return shown && <Sheet {...props} scope={shown} />;
}

function Sheet(props: { outletId: string; orders: readonly MarketplaceOrder[]; scope: PickScope }) {
  const { outletId, orders, scope: shown } = props;
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  // Kept apart from the state of the fetch. A reload or a failure changes only that state, so the
  // last list that arrived remains available until a newer one replaces it.
  const [list, setList] = useState<PickList | null>(null);
  const [fetched, setFetched] = useState(LOADING_FETCH);
  // Runs on opening, on a retry, and when the outlet or the orders change. The orders are compared
  // as JSON text: a new array with the same content gives the same text and causes no further
  // fetch.
  const load = useCallback(() => {
    setFetched(LOADING_FETCH);
    fetchPickList(outletId).then(
      (answer) => {
        setList(answer);
        setFetched(okFetch());
      },
      (error) => setFetched(failedFetch(error)),
    );
  }, [outletId]);
  // A buyer may cancel while somebody walks along the shelves.
  const toPack = useMemo(() => JSON.stringify(orders), [orders]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list is made of these orders
  useEffect(load, [load, toPack]);

  // Null until the first list has arrived, which leaves the subtitle out and the print button
  // disabled. It is rebuilt for a new list, scope or language but not as time passes, so the view
  // holds for the moment of the last rebuild.
  const paper = useMemo((): PickPaper | null => {
    const at = clockNow();
    return list && { view: pickView(list, shown, at), outletName: list.outlet_name, now: at, t, locale };
  }, [list, shown, t, locale]);
  // Prints the view that is on the screen and takes only the time anew. The toast appears only if
  // printPickList reports success by a truthy result.
  const print = () => {
    if (paper && printPickList({ ...paper, now: clockNow() })) toast.show(t('tx.toast.printing'));
  };
  // Held parcels count as content, so a list without shelves can still be printed if it has some.
  // The tabs write straight to the store; that renders the sheet with the new scope and rebuilds
  // the paper from the list at hand, without a fetch.
  return (
    <ButtonSheet
      width={640}
      title={t('mkord.pick.title')}
      subtitle={paper ? pickTexts(paper).totals : undefined}
      onClose={closePickList}
      buttonIcon={I.Print}
      label={t('mkord.pick.print')}
      disabled={!paper || paper.view.shelves.length + paper.view.held.length === 0}
      onPress={print}
    >
      <LoadFrame
        testID="pick-list"
        state={useLoadView(fetched, list !== null, false)}
        onRetry={load}
        skeleton={<SkeletonRows rows={5} />}
      >
        {paper && (
          <View style={styles.body}>
            <SegmentedTabs
              fullWidth
              segments={PICK_SCOPES.map((id) => ({
                id,
                label: t(`mkord.pick.scope.${id}`),
                count: paper.view.counts[id],
              }))}
              value={shown}
              onChange={scope.set}
            />
            <Walk paper={paper} />
          </View>
        )}
      </LoadFrame>
    </ButtonSheet>
  );
}

/**
 * Draws the paper from top to bottom: warnings, the shelves in the order pickView gives them, then
 * the held parcels. The wording comes from pickTexts, where an empty text means that the row is
 * left out. Keys are made from the data, so warnings, locations, and the pairs of name and SKU on
 * a shelf must each be unique in their list.
 */
function Walk({ paper }: { paper: PickPaper }) {
  const theme = useThemeOnly();
  const texts = pickTexts(paper);
  const about = [styles.about, { color: theme.textMuted }];
  // Marks warnings, shortages, late orders and requests to cancel. A buyer's note shares one text
  // with its order, so the note of a late order turns red too.
  const bad = [styles.about, styles.strong, { color: theme.tonesRose.fg }];
  // A shelf line gives the units to fetch at its end and the orders that want them below the name.
  // A held parcel has no such figure; its goods are written out with their quantities, as in 2×
  // one and 1× another.
  return (
    <View>
      {texts.warnings.map((warning) => (
        <View key={warning} style={[styles.warning, { backgroundColor: theme.tonesRose.bg }]}>
          <I.AlertTri size={16} color={theme.tonesRose.fg} strokeWidth={2} />
          <Text style={bad}>{warning}</Text>
        </View>
      ))}
      {texts.empty !== '' && <MutedText style={styles.empty}>{texts.empty}</MutedText>}
      {paper.view.shelves.map(({ location, lines }) => (
        <View key={location}>
          <Text role="heading" style={styles.shelf}>
            {texts.shelf(location)}
          </Text>
          {lines.map((line) => (
            <View key={`${line.name} ${line.sku}`} style={[styles.line, { borderColor: theme.rowRule }]}>
              <View style={styles.texts}>
                <Text style={styles.name}>{line.name}</Text>
                {texts.about(line) !== '' && <Text style={about}>{texts.about(line)}</Text>}
                {texts.short(line) !== '' && <Text style={bad}>{texts.short(line)}</Text>}
                {line.orders.map((entry) => (
                  <Text key={entry.marketplace_order_id} style={entry.late ? bad : about}>
                    {texts.order(entry)}
                    {entry.buyer_note && `\n${texts.note(entry)}`}
                  </Text>
                ))}
                {line.cancel_requested.map((entry) => (
                  <Text key={entry.marketplace_order_id} style={bad}>
                    {texts.cancel(entry)}
                  </Text>
                ))}
              </View>
              <Text style={styles.units}>{line.units}</Text>
            </View>
          ))}
        </View>
      ))}
      {paper.view.held.length > 0 && (
        <Text role="heading" style={styles.shelf}>
          {texts.heldTitle}
        </Text>
      )}
      {paper.view.held.map((entry) => (
        <View key={entry.marketplace_order_id} style={[styles.line, { borderColor: theme.rowRule }]}>
          <View style={styles.texts}>
            <Text style={styles.name}>
              {entry.items.map((item) => `${item.quantity}× ${lineName(item)}`).join(', ')}
            </Text>
            <Text style={entry.late ? bad : about}>
              {texts.order(entry)}
              {entry.buyer_note && `\n${texts.note(entry)}`}
            </Text>
          </View>
        </View>
      ))}
    </View>
  );
}

/**
 * The texts take the width that the units leave, so a long name wraps beside the number instead of
 * pushing it off the row.
 */
const styles = StyleSheet.create({
  body: { paddingTop: 12 },
  warning: { flexDirection: 'row', gap: 8, marginTop: 12, padding: 12, borderRadius: 12 },
  empty: { paddingVertical: 40, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  shelf: { marginTop: 20, marginBottom: 2, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  line: { flexDirection: 'row', gap: 12, paddingVertical: 10, borderBottomWidth: 1 },
  texts: { flex: 1, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '600' },
  units: { fontSize: 22, lineHeight: 26, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
