/*
 * Shows what was spent in a period at an outlet, as a list with filters, search and sums, and the
 * chosen entry beside it or on a page of its own. useReport loads the entries, possibly a first
 * part before the rest; findSpending narrows them by chip and text, and spendingRows lays them out
 * under headings. A tap stores just a key, and the open entry is looked up again in each render,
 * so a refresh brings its new state. Changes made in the detail or the review sheet come back
 * through refresh.
 */
import { useCallback, useDeferredValue, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { fetchSpending, type PengeluaranEntry, type Spending } from '../../api/shift/spending';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ListSearch } from '../../kit/form/ListSearch';
import { fmtCount } from '../../kit/format/count';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { NothingChosen } from '../../kit/notice/NothingChosen';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { Tray } from '../../kit/Tray';
import { MutedText } from '../../kit/text/Text';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { openDrawerSheet } from '../../shift/movements/openDrawerSheet';
import { ReviewSheet } from '../../shift/movements/review/ReviewSheet';
import type { UnclearPayOut } from '../../shift/movements/review/reviewRows';
import { RecurringButton } from '../../shift/recurring/RecurringButton';
import { useReport } from '../load/useReport';
import { PeriodBar } from '../period/PeriodBar';
import { OutletChoice, useReportOutlet } from '../sales/OutletChoice';
import { useShownToday } from '../sales/shownOutlet';
import { EntryDetail } from './EntryDetail';
import { EntryList } from './EntryList';
import { SpendingEntryRow } from './SpendingEntryRow';
import { SpendingGroupHead } from './SpendingGroupHead';
import { Counting, SpendingSums } from './SpendingSums';
import { chooseSpendingDays, useSpendingDays } from './spendingDays';
import {
  asPayOut,
  chipCounts,
  type FixChip,
  findSpending,
  isUnclear,
  keyOf,
  type SpendingRow,
  spendingRows,
} from './spendingRows';
import { useFollowedSpending } from './useFollowedSpending';
import { useSpendingTexts } from './useSpendingTexts';

/**
 * One shared empty list. A new [] in each render would make the memos below run every time while
 * there is no data.
 */
const NONE: readonly PengeluaranEntry[] = [];
const isEmpty = ({ entries }: Spending) => entries.length === 0;

/** Everything that was spent, from the drawer and elsewhere, and the way to put it right. */
export function SpendingPane() {
  const t = useT();
  const isPhone = useIsPhone();
  const hasOnePane = useHasOnePane();
  const paneWidth = detailPaneWidthFor(useWindowDimensions().width);
  const today = useShownToday();
  const period = useSpendingDays(today);
  const outletId = useReportOutlet();
  const params = { from: period.from, to: period.to, outletId };
  const { data, savedAt, state, refresh } = useReport({
    id: 'pengeluaran',
    params,
    // showPart lets a beginning of the list be shown before the whole is here. Such data is marked
    // isPartial.
    fetch: (showPart) => fetchSpending(params, showPart),
    isEmpty,
  });
  useFollowedSpending(refresh);
  const all = data?.entries ?? NONE;
  // From here on, a partial list may show rows but no counts or sums, as these would be too low.
  const isPartial = data?.isPartial === true;
  const isUpdating = state.kind === 'data' && state.updating;
  // Partial and still loading means the rest is on its way. Partial with no loading means that it
  // didn't come, and Counting then says so.
  const isComing = isPartial && isUpdating;
  const texts = useSpendingTexts(outletId);
  const [chip, setChip] = useState<FixChip>('all');
  const [query, setQuery] = useState('');
  // A key and not the entry, so that after a refresh the detail shows the entry as it is now.
  const [openKey, setOpenKey] = useState<string | null>(null);
  // Fixed when the sheet is opened: a refresh after each saved answer shortens the unclear list,
  // but not the one that is being worked through.
  const [asked, setAsked] = useState<{ payOuts: readonly UnclearPayOut[]; startId: string } | null>(null);

  // Counted over all entries, so typing in the search doesn't change the numbers on the chips.
  const chips = useMemo(() => chipCounts(all), [all]);
  // A chip disappears when its last entry does, for instance 'voided' after a change to a period
  // without any. The list then falls back to 'all', while the choice is kept for when the chip
  // returns.
  const shownChip = chips.some(({ id }) => id === chip) ? chip : 'all';
  // A key typed shows at once, whatever a month of entries takes.
  const wanted = useDeferredValue(query);
  const found = useMemo(
    () => findSpending(all, shownChip, wanted, texts.labelOf),
    [all, shownChip, wanted, texts],
  );
  // The chip goes along because the headings' sums depend on it: under 'all', wages kept back for
  // an advance are left out.
  const rows = useMemo(() => spendingRows(found, shownChip), [found, shownChip]);
  // Taken from all entries, so the review covers those that the chip or the search hides.
  const unclear = useMemo(() => all.filter(isUnclear), [all]);
  // Taken from the rows and not from what was found, since spendingRows moves the unclear ones to
  // the top. The entry opened first is thus the one seen first.
  const first = rows.find((row) => row.kind === 'entry')?.entry;
  // A tablet has room for one at once; a phone waits for a tap.
  const open = found.find((entry) => keyOf(entry) === openKey) ?? (hasOnePane ? undefined : first);
  // With one pane the detail covers the list, so no row is marked as open.
  const shownKey = !hasOnePane && open ? keyOf(open) : null;
  // A period of one day needs no day on its rows.
  const withDay = period.from !== period.to;
  // Keeps its identity until something that the rows show has changed. The unclear group mixes
  // days under one heading, so in a longer period its rows name their own day.
  const renderRow = useCallback(
    (row: SpendingRow) =>
      row.kind === 'head' ? (
        <SpendingGroupHead head={row} isPartial={isPartial} />
      ) : (
        <SpendingEntryRow
          entry={row.entry}
          texts={texts}
          withDay={withDay && isUnclear(row.entry)}
          isOpen={row.key === shownKey}
          onOpen={setOpenKey}
        />
      ),
    [texts, withDay, shownKey, isPartial],
  );

  // The key starts the detail afresh for another entry, so nothing typed or opened for the last
  // one is carried over. An unclear entry opens the review of all unclear ones, starting at
  // itself; any other opens alone. The list is copied before it is reversed, because reverse works
  // in place and would turn the memoised one around.
  const detail = open && (
    <EntryDetail
      key={keyOf(open)}
      entry={open}
      texts={texts}
      unclearCount={isPartial ? undefined : unclear.length}
      onExplain={() =>
        setAsked({
          payOuts: (isUnclear(open) ? [...unclear].reverse() : [open]).map(asPayOut),
          startId: open.entry_id,
        })
      }
      onChanged={refresh}
    />
  );
  // Built once and placed twice: inside the list on a phone, where it scrolls along, and above the
  // list elsewhere. The sums take the found entries, so they follow the chip and the search.
  const head = (
    <View style={[styles.head, !isPhone && styles.still]}>
      <InTopBar isLong>
        <PeriodBar period={period} today={today} onChoose={chooseSpendingDays} />
      </InTopBar>
      {isPhone && <OutletChoice />}
      {isPhone && <RecurringButton outletId={outletId} />}
      <View style={styles.inRow}>
        <ListSearch
          value={query}
          onChange={setQuery}
          label={t('pgFix.search')}
          hint={t(isPhone ? 'pgFix.searchShort' : 'pgFix.search')}
        />
        {!isPhone && <OutletChoice />}
        {!isPhone && <RecurringButton outletId={outletId} />}
        <GhostButton icon={I.Plus} onPress={() => openDrawerSheet('expense', { outletId })}>
          {t('phone.shift.row.expense')}
        </GhostButton>
      </View>
      {all.length > 0 && (
        <ChipRow>
          {chips.map(({ id, count }) => (
            <FilterChip
              key={id}
              label={t(`pgFix.chip.${id}`)}
              count={isPartial ? undefined : count}
              active={id === shownChip}
              onPress={() => setChip(id)}
            />
          ))}
        </ChipRow>
      )}
      <LoadFrame
        testID="report-pengeluaran"
        state={state}
        savedAt={savedAt}
        // It would push the list down for each thing that somebody spends.
        statusLine={!isUpdating}
        onRetry={refresh}
        skeleton={<SkeletonRows rows={8} height={64} />}
        empty={
          <View style={styles.empty}>
            <MutedText style={styles.none}>{t('pgFix.none')}</MutedText>
            {(period.preset === 'today' || period.preset === 'yesterday') && (
              <GhostButton icon={I.Calendar} onPress={() => chooseSpendingDays('7')}>
                {t('tx.empty.week')}
              </GhostButton>
            )}
          </View>
        }
      >
        {isPartial ? <Counting isComing={isComing} /> : <SpendingSums entries={found} chip={shownChip} />}
      </LoadFrame>
    </View>
  );

  // With two panes the detail falls back to the first row, and the hint to pick something appears
  // when the search finds nothing. With one pane, an entry that drops out of what was found closes
  // its page.
  return (
    <View style={styles.work}>
      <Tray style={styles.tray}>
        {!isPhone && head}
        <EntryList
          // A phone's list holds the field that is typed into, and can't begin anew.
          key={isPhone ? 'all' : `${period.from} ${period.to} ${shownChip}`}
          head={isPhone && head}
          rows={state.kind === 'data' ? rows : []}
          renderRow={renderRow}
          footer={
            isPartial ? (
              <Counting isComing={isComing} />
            ) : data?.truncated ? (
              <MutedText style={styles.none}>
                {t('pgFix.truncatedTpl', { n: fmtCount(all.length) })}
              </MutedText>
            ) : null
          }
        />
      </Tray>
      {hasOnePane ? (
        <PhonePage open={open !== undefined} title={t('pgFix.title')} onClose={() => setOpenKey(null)}>
          {detail}
        </PhonePage>
      ) : (
        all.length > 0 && (
          <View style={{ width: paneWidth }}>
            {detail ?? <NothingChosen icon={I.Wallet} text={t('pgFix.pick')} />}
          </View>
        )
      )}
      {asked && (
        <ReviewSheet
          outletId={outletId ?? ''}
          {...asked}
          onSaved={refresh}
          onClose={() => {
            // Reads the report again on every close, whether or not something was saved.
            setAsked(null);
            refresh();
          }}
        />
      )}
    </View>
  );
}

/**
 * The fixed head keeps to the content width; on a phone it takes the list's own.
 */
const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row' },
  tray: { paddingTop: 12 },
  head: { gap: 10, paddingBottom: 4 },
  still: { width: '100%', maxWidth: CONTENT_MAX, paddingHorizontal: 16 },
  inRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  empty: { alignItems: 'center' },
});
