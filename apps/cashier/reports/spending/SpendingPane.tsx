import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchSpending, type PengeluaranEntry, type Spending } from '../../api/shift/spending';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { orderPaneWidthFor } from '../../kit/phone/gridLayout';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openDrawerSheet } from '../../shift/movements/openDrawerSheet';
import { ReviewSheet } from '../../shift/movements/review/ReviewSheet';
import type { UnclearPayOut } from '../../shift/movements/review/reviewRows';
import { NothingChosen } from '../../transactions/list/NothingChosen';
import { useReport } from '../load/useReport';
import { createPeriodChoice } from '../period/chosenPeriod';
import { PeriodBar } from '../period/PeriodBar';
import { OutletChoice, useReportOutlet } from '../sales/OutletChoice';
import { EntryDetail } from './EntryDetail';
import { SpendingEntryRow } from './SpendingEntryRow';
import { SpendingGroupHead } from './SpendingGroupHead';
import {
  asPayOut,
  chipCounts,
  ENTRY_HEIGHT,
  type FixChip,
  findSpending,
  HEAD_HEIGHT,
  isUnclear,
  keyOf,
  type SpendingRow,
  spendingRows,
  totals,
} from './spendingRows';
import { useFollowedSpending } from './useFollowedSpending';
import { useSpendingTexts } from './useSpendingTexts';

const days = createPeriodChoice('today');
const NONE: readonly PengeluaranEntry[] = [];
const isEmpty = ({ entries }: Spending) => entries.length === 0;
const layoutOf = (rows: ArrayLike<SpendingRow> | null | undefined, index: number) => ({
  length: rows?.[index]?.kind === 'head' ? HEAD_HEIGHT : ENTRY_HEIGHT,
  offset: rows?.[index]?.offset ?? 0,
  index,
});

/** Everything that was spent, from the drawer and elsewhere, and the way to put it right. */
export function SpendingPane() {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const paneWidth = orderPaneWidthFor(useWindowDimensions().width);
  const today = businessToday(Date.now(), outletClock(useTillOutlet()));
  const period = days.useChosen(today);
  const outletId = useReportOutlet();
  const params = { from: period.from, to: period.to, outletId };
  const { data, savedAt, state, refresh } = useReport({
    id: 'pengeluaran',
    params,
    fetch: () => fetchSpending(params),
    isEmpty,
  });
  useFollowedSpending(refresh);
  const all = data?.entries ?? NONE;
  const texts = useSpendingTexts(outletId);
  const [chip, setChip] = useState<FixChip>('all');
  const [query, setQuery] = useState('');
  const [openKey, setOpenKey] = useState<string | null>(null);
  const [asked, setAsked] = useState<{ payOuts: readonly UnclearPayOut[]; startId: string } | null>(null);

  const chips = useMemo(() => chipCounts(all), [all]);
  const shownChip = chips.some(({ id }) => id === chip) ? chip : 'all';
  // A key typed shows at once, whatever a month of entries takes.
  const wanted = useDeferredValue(query);
  const found = useMemo(
    () => findSpending(all, shownChip, wanted, texts.labelOf),
    [all, shownChip, wanted, texts],
  );
  const rows = useMemo(() => spendingRows(found), [found]);
  const sums = useMemo(() => totals(found), [found]);
  const unclear = useMemo(() => all.filter(isUnclear), [all]);
  const first = rows.find((row) => row.kind === 'entry')?.entry;
  // A tablet has room for one at once; a phone waits for a tap.
  const open = found.find((entry) => keyOf(entry) === openKey) ?? (isPhone ? undefined : first);
  const show = useCallback((key: string) => setOpenKey(key), []);

  const detail = open && (
    <EntryDetail
      key={keyOf(open)}
      entry={open}
      texts={texts}
      unclearCount={unclear.length}
      onExplain={() =>
        setAsked({
          payOuts: (isUnclear(open) ? [...unclear].reverse() : [open]).map(asPayOut),
          startId: open.entry_id,
        })
      }
      onChanged={refresh}
    />
  );
  const head = (
    <View style={styles.head}>
      <View style={[styles.tools, !isPhone && styles.inRow]}>
        <PeriodBar period={period} today={today} isNarrow={isPhone} onChoose={days.choose} />
        <OutletChoice />
      </View>
      <View style={styles.inRow}>
        <View style={styles.search}>
          <TextField
            purpose="search"
            prefixIcon={I.Search}
            value={query}
            onChangeText={setQuery}
            placeholder={t('pgFix.search')}
            accessibilityLabel={t('pgFix.search')}
          />
        </View>
        <GhostButton icon={I.Plus} onPress={() => openDrawerSheet('expense')}>
          {t('phone.shift.row.expense')}
        </GhostButton>
      </View>
      {chips.length > 1 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.chips}
        >
          {chips.map(({ id, count }) => (
            <FilterChip
              key={id}
              label={t(`pgFix.chip.${id}`)}
              count={count}
              active={id === shownChip}
              onPress={() => setChip(id)}
            />
          ))}
        </ScrollView>
      )}
      <LoadFrame
        testID="report-pengeluaran"
        state={state}
        savedAt={savedAt}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={8} height={64} />}
        empty={
          <View style={styles.empty}>
            <Text style={[styles.none, { color: theme.textMuted }]}>{t('pgFix.none')}</Text>
            {(period.preset === 'today' || period.preset === 'yesterday') && (
              <GhostButton icon={I.Calendar} onPress={() => days.choose('7')}>
                {t('tx.empty.week')}
              </GhostButton>
            )}
          </View>
        }
      >
        <View style={styles.sums}>
          {(['total', 'drawer', 'outside'] as const).map((sum) => (
            <View key={sum}>
              <Text style={[styles.sumName, { color: theme.textMuted }]}>{t(`pgFix.sum.${sum}`)}</Text>
              <Text style={styles.sum}>{fmtIDR(sums[sum])}</Text>
            </View>
          ))}
        </View>
      </LoadFrame>
    </View>
  );

  return (
    <View style={styles.work}>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        {head}
        <FlatList
          data={state.kind === 'data' ? rows : []}
          keyExtractor={({ key }) => key}
          getItemLayout={layoutOf}
          initialNumToRender={12}
          windowSize={5}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          renderItem={({ item }) =>
            item.kind === 'head' ? (
              <SpendingGroupHead head={item} />
            ) : (
              <SpendingEntryRow
                entry={item.entry}
                label={texts.labelOf(item.entry)}
                about={texts.aboutOf(item.entry, isUnclear(item.entry) && period.from !== period.to)}
                isOpen={!isPhone && item.entry === open}
                onOpen={show}
              />
            )
          }
          ListFooterComponent={
            data?.truncated ? (
              <Text style={[styles.none, { color: theme.textMuted }]}>
                {t('pgFix.truncatedTpl', { n: all.length })}
              </Text>
            ) : null
          }
          contentContainerStyle={styles.rows}
        />
      </View>
      {isPhone ? (
        <PhonePage open={open !== undefined} title={t('pgFix.title')} onClose={() => setOpenKey(null)}>
          {detail}
        </PhonePage>
      ) : (
        <View style={{ width: paneWidth }}>
          {detail ?? <NothingChosen icon={I.Wallet} text={t('pgFix.pick')} />}
        </View>
      )}
      {asked && (
        <ReviewSheet
          outletId={outletId ?? ''}
          {...asked}
          onSaved={refresh}
          onClose={() => {
            setAsked(null);
            refresh();
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row' },
  tray: { flex: 1, minWidth: 0, borderTopLeftRadius: 22, borderTopRightRadius: 22, paddingTop: 12 },
  head: { gap: 10, paddingHorizontal: 16, paddingBottom: 4 },
  tools: { gap: 8 },
  inRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  search: { flex: 1, minWidth: 0 },
  chips: { gap: 8 },
  sums: { flexDirection: 'row', gap: 28, paddingHorizontal: 12, paddingTop: 2 },
  sumName: { fontSize: 12.5, lineHeight: 16, fontWeight: '600' },
  sum: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  empty: { alignItems: 'center' },
  rows: { paddingHorizontal: 16, paddingBottom: 16 },
});
