/*
 * Loads the ledger of one account and draws it as dated lines with debit, credit and running
 * balance. The load goes through ledgerRows, which puts an opening row before the lines and a
 * closing row after them; the drawing relies on that order. The same rows with ledgerColumns make
 * up the exported file, so list and file agree. Columns and source labels are also used by the
 * pane that shows the ledger as a full table.
 */
import type { Ledger, LedgerLine } from '@meradin/wire/books/books';
import { StyleSheet, View } from 'react-native';
import { fetchLedger } from '../../api/books/books';
import type { DaysParams } from '../../api/reports/daysQuery';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtColumn } from '../../kit/format/money';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Column } from '../frame/columns';
import { useReport } from '../load/useReport';

/**
 * An account without lines still has an opening and a closing balance to show.
 */
const neverEmpty = () => false;

/**
 * The params repeat what the fetch closes over. A value added to one belongs in the other too, or
 * the load would be described by less than it asks for.
 */
export const useLedger = (accountId: string, { from, to, outletId }: DaysParams) =>
  useReport<Ledger>({
    id: 'ledger',
    params: { accountId, from, to, outletId },
    fetch: () => fetchLedger(accountId, { from, to, outletId }),
    isEmpty: neverEmpty,
  });

/** What brought a line onto an account; names that no text knows stand as they are. */
export function ledgerSourceLabel(source: string, t: Translate): string {
  // The opening and closing rows have an empty source; without this line they would be looked up
  // under a key with nothing after its last dot.
  if (source === '') return '—';
  // The first dot in a source would split the text key further, so it becomes an underscore: 'a.b'
  // is looked up as 'a_b'.
  const key = `reports.books.ledger.source.${source.replace('.', '_')}`;
  const label = t(key);
  // Rests on t giving back the key itself when it has no text for it. If t returned anything else
  // for a missing text, that would be shown in place of the source.
  return label === key ? source : label;
}

/**
 * Description and source go only into the file; on screen they are shown as the words of the line
 * and not as columns. Debit and credit share one yields number, while day and balance have none.
 */
export const ledgerColumns = (t: Translate): readonly Column<LedgerLine>[] => [
  { label: 'reports.books.ledger.col.date', kind: 'day', of: (line) => line.entry_date },
  {
    label: 'reports.books.ledger.col.description',
    kind: 'text',
    of: (line) => line.description,
    onlyInFile: true,
  },
  {
    label: 'reports.books.ledger.col.source',
    kind: 'text',
    // Gives an empty cell where there is no source, and not the dash that ledgerSourceLabel would
    // return.
    of: (line) => (line.source_type ? ledgerSourceLabel(line.source_type, t) : ''),
    onlyInFile: true,
  },
  { label: 'reports.books.col.debit', kind: 'money', of: ({ debit }) => debit, yields: 1 },
  { label: 'reports.books.col.credit', kind: 'money', of: ({ credit }) => credit, yields: 1 },
  { label: 'reports.books.ledger.col.balance', kind: 'money', of: (line) => line.running_balance },
];

/** With what was there before, and what is left, as books have them. */
export function ledgerRows({ from, to, ...ledger }: Ledger, t: Translate): LedgerLine[] {
  // Builds a row that has a balance but no movement. The empty source_type marks it as not coming
  // from any entry.
  const end = (entry_date: string, description: string, running_balance: number) => ({
    entry_date,
    description,
    running_balance,
    source_type: '',
    debit: 0,
    credit: 0,
  });
  // Two rows are there even without lines. The closing row takes the debit and credit of the whole
  // period over the zeros from end, so the spread has to come first. Those two figures are totals:
  // adding up the debit column with this row included would count each amount twice.
  return [
    end(from, t('reports.books.ledger.openingBalance'), ledger.opening_balance),
    ...ledger.lines,
    {
      ...end(to, t('reports.books.ledger.closingBalance'), ledger.closing_balance),
      debit: ledger.period_debit,
      credit: ledger.period_credit,
    },
  ];
}

/** Every change of an account beside the statement that it stands in. */
export function LedgerDetail({ load }: { load: ReturnType<typeof useLedger> }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { data } = load;
  const rows = data ? ledgerRows(data, t) : [];
  // A zero stays blank, so that a line shows only the side that moved. The running balance doesn't
  // go through here, because a balance of 0 is worth showing.
  const figure = (amount: number) => (amount === 0 ? '' : fmtColumn(amount));
  // There the figures stand below what they are about.
  const isPhone = useIsPhone();
  // On a phone the row wraps: the words take the full width, and the three figures share the line
  // below. Later styles win, so the phone variants have to follow the base ones.
  const row = [styles.row, isPhone && styles.twoLines, { borderColor: theme.rowRule }];
  const what = [styles.what, isPhone && styles.whole];
  const amount = [styles.figure, isPhone && styles.third];
  // The head reuses the row style and then lowers its height from 48 to 36. On a phone it drops
  // the heading for the description, since the words have a line of their own there and the
  // headings must sit above the figures.
  return (
    <LoadFrame
      testID="ledger"
      state={load.state}
      savedAt={load.savedAt}
      onRetry={load.refresh}
      skeleton={<SkeletonRows rows={6} height={44} />}
    >
      <View style={[row, styles.head]}>
        {!isPhone && (
          <SubText style={[styles.heading, styles.what]}>{t('reports.books.ledger.col.description')}</SubText>
        )}
        <Text style={[styles.heading, amount, { color: theme.textSub }]}>{t('reports.books.col.debit')}</Text>
        <Text style={[styles.heading, amount, { color: theme.textSub }]}>
          {t('reports.books.col.credit')}
        </Text>
        <Text style={[styles.heading, amount, { color: theme.textSub }]}>
          {t('reports.books.ledger.col.balance')}
        </Text>
      </View>
      {rows.map((line, at) => {
        // Tells the opening and closing rows by their place alone, so the rows mustn't be sorted
        // or filtered before this point.
        const isEnd = at === 0 || at === rows.length - 1;
        // The source is the title when there is no description, and then the note holds just the
        // day. With a description, the source moves into the note after the day. On the end rows
        // it is left out, as it would only be a dash.
        const source = ledgerSourceLabel(line.source_type, t);
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a day may have two equal lines
            key={at}
            style={row}
          >
            <View style={what}>
              <Text numberOfLines={2} style={styles.name}>
                {line.description || source}
              </Text>
              <MutedText numberOfLines={1} style={styles.note}>
                {[dayLabel(line.entry_date, locale), !isEnd && line.description && source]
                  .filter(Boolean)
                  .join(' · ')}
              </MutedText>
            </View>
            <Text style={amount}>{figure(line.debit)}</Text>
            <Text style={amount}>{figure(line.credit)}</Text>
            <Text style={[amount, { color: isEnd ? theme.text : theme.textSub }]}>
              {fmtColumn(line.running_balance)}
            </Text>
          </View>
        );
      })}
    </LoadFrame>
  );
}

/**
 * Each figure is 84 wide with digits of equal width, so amounts line up under their headings. On a
 * phone, third releases that width and lets the figures grow from 84 to fill the line.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 48,
    paddingVertical: 6,
    borderBottomWidth: 1,
  },
  twoLines: { flexWrap: 'wrap', rowGap: 2 },
  head: { minHeight: 36 },
  heading: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  what: { flex: 1, minWidth: 0 },
  whole: { flexBasis: '100%' },
  name: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  note: { fontSize: 12.5, lineHeight: 17 },
  figure: {
    width: 84,
    fontSize: 13.5,
    lineHeight: 19,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
  third: { width: 'auto', flexGrow: 1, flexBasis: 84 },
});
