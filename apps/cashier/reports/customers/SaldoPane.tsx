/*
 * Shows the prepaid balances of members in three views: the movements of a month, its days, and
 * the members one by one. One request brings the month, the days, today's summary and the first
 * page of members, and further pages are fetched as the reader nears the end. The three views
 * share their frame, which holds the chips, the tools and the summary. Each balance has two sides,
 * the face that can be spent and the part of it that was paid; the difference is shown as bonus.
 * Which moment the summary speaks of depends on the view and the period.
 */
import type { SaldoBalance, SaldoBalances, SaldoMovementRow } from '@meradin/wire/reports/customerReports';
import { useMemo, useState } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { fetchSaldo, fetchSaldoBalances, type Saldo } from '../../api/reports/customerReports';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { MemberSheet } from '../frame/BehindRow';
import type { Column } from '../frame/columns';
import { ReportSum, SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useMonthReport } from '../frame/useMonthReport';
import { type Page, usePages } from '../frame/usePages';
import { useShownToday } from '../sales/shownOutlet';
import { biBar, monthLines, type SaldoLine } from './saldoLines';

/**
 * Each name is also the end of the label of its chip. The first two views follow the chosen month,
 * the last one doesn't.
 */
const VIEWS = ['month', 'days', 'members'] as const;

/**
 * Nobody holds a balance now and none was carried into the month. Both must be so: a past month
 * can have opened with money that has been spent since.
 */
const isEmpty = ({ summary, month }: Saldo) => summary.members_with_saldo === 0 && month.opening_face === 0;
/**
 * Brings the first page, which comes with the report, and the later ones into the one form that
 * usePages takes.
 */
const pageOf = ({ rows, next_cursor }: SaldoBalances): Page<SaldoBalance> => ({ rows, next: next_cursor });

const lineColumns: readonly Column<SaldoLine>[] = [
  { label: 'reports.saldo.what', kind: 'text', of: ({ label }) => label },
  { label: 'reports.saldo.month.col.paid', kind: 'money', of: ({ paid }) => paid, yields: 1 },
  { label: 'reports.saldo.month.col.face', kind: 'money', of: ({ face }) => face },
];

/**
 * What lowers the balance is negated, and what raises it keeps its sign; a refund gives face back
 * and so counts as a gain. An adjustment carries its own sign. The net is taken from the answer
 * and not added up from the other columns.
 */
const dayColumns: readonly Column<SaldoMovementRow>[] = [
  { label: 'reports.pb1.col.day', kind: 'day', of: ({ key }) => key },
  {
    label: 'reports.saldo.report.col.topups',
    kind: 'money',
    of: (row) => row.topup_paid,
    yields: 1,
    hasTotal: true,
  },
  {
    label: 'reports.saldo.report.col.bonus',
    kind: 'money',
    of: (row) => row.topup_bonus,
    yields: 3,
    hasTotal: true,
  },
  {
    label: 'reports.saldo.report.col.spent',
    kind: 'money',
    // The answer holds spending as a positive amount: 30,000 spent shows as -30,000.
    of: (row) => -row.spend_face,
    yields: 2,
    hasTotal: true,
  },
  {
    label: 'reports.saldo.report.col.refunded',
    kind: 'money',
    of: (row) => row.refund_face,
    yields: 4,
    hasTotal: true,
  },
  {
    label: 'reports.saldo.report.col.voided',
    kind: 'money',
    of: (row) => -row.void_face,
    yields: 5,
    hasTotal: true,
  },
  {
    label: 'reports.saldo.report.col.cashedOut',
    kind: 'money',
    of: (row) => -row.cashout_face,
    yields: 6,
    hasTotal: true,
  },
  {
    label: 'reports.saldo.report.col.adjusted',
    kind: 'money',
    of: (row) => row.adjust_face,
    yields: 7,
    hasTotal: true,
  },
  { label: 'reports.saldo.report.col.net', kind: 'money', of: (row) => row.net_face_delta, hasTotal: true },
];

const memberColumns: readonly Column<SaldoBalance>[] = [
  { label: 'reports.rfm.customer', kind: 'text', of: (row) => row.customer_name },
  {
    label: 'reports.saldo.last',
    kind: 'time',
    of: (row) => row.last_moved_at,
    // The time is told as at the outlet where the balance last moved. Without such an outlet there
    // is no offset to give.
    offsetOf: ({ last_outlet_id: id }) => (id ? outletUtcOffsetMin(id) : undefined),
    yields: 2,
  },
  { label: 'reports.saldo.month.col.paid', kind: 'money', of: ({ paid }) => paid, yields: 1, hasTotal: true },
  { label: 'reports.saldo.month.col.face', kind: 'money', of: ({ face }) => face, hasTotal: true },
];

/** Money that members have paid ahead: it is still theirs. */
export function SaldoPane() {
  const t = useT();
  const { labelOf } = usePaymentMethods();
  const today = useShownToday();
  const [view, setView] = useState<(typeof VIEWS)[number]>('month');
  const [member, setMember] = useState<string | null>(null);
  const { load, tools, name, period, fileMonth } = useMonthReport({
    id: 'saldo',
    // The same dates serve twice: cut to year and month for the balance, and as a range for the
    // days.
    fetch: (_, { from, to }) => fetchSaldo(from.slice(0, 7), { from, to }),
    isEmpty,
    isOfAll: true,
    monthOf: 'held',
  });
  const { data } = load;
  // Keeps the same page object until new data arrives. Without the memo each render would hand
  // usePages a new first page.
  const first = useMemo(() => data && pageOf(data.balances), [data]);
  // Only the pages after the first are fetched here, from the request for balances alone, which
  // doesn't load the month again.
  const members = usePages(first, async (cursor) => pageOf(await fetchSaldoBalances(cursor)));
  // A month that is over ended with another sum than what they have now.
  const isOfToday = view === 'members' || period.to === today;
  // Both sides must come from the same moment, or the bonus below would be wrong. A face of
  // 120,000 with 100,000 paid leaves a bonus of 20,000. The zeros serve only until there is data,
  // when the summary isn't drawn.
  const held = isOfToday
    ? { face: data?.summary.face_total ?? 0, paid: data?.summary.paid_total ?? 0 }
    : { face: data?.month.closing_face ?? 0, paid: data?.month.closing_paid ?? 0 };
  // Goes by the total of the business as it is now, not by the month chosen, so its warning can
  // also show beside a month that is over.
  const bar = biBar(data?.summary.business_face_total ?? 0);
  // Each view spreads this into its own table and adds rows, columns and a file. The number of
  // members is known only for today and is left out at the end of a past month. The ledger note
  // shows for a gap in either direction and gives its size without the sign.
  const frame = {
    id: 'saldo',
    load,
    tools,
    empty: t('reports.saldo.none'),
    filters: (
      <ChipRow>
        {VIEWS.map((each) => (
          <FilterChip
            key={each}
            label={t(`reports.saldo.view.${each}`)}
            active={view === each}
            onPress={() => setView(each)}
          />
        ))}
      </ChipRow>
    ),
    sum: data && (
      <ReportSum
        label={isOfToday ? t('reports.saldo.today') : t('reports.saldo.atEndTpl', { month: name })}
        term="owed"
        value={held.face}
        lines={[
          { label: t('reports.saldo.summary.paid'), value: held.paid },
          { label: t('reports.saldo.summary.bonus'), value: held.face - held.paid },
          ...(isOfToday
            ? [
                {
                  label: t('reports.saldo.summary.members'),
                  value: fmtCount(data.summary.members_with_saldo),
                },
              ]
            : []),
        ]}
      >
        {bar.tone === 'warn' && (
          <SumNote
            title={t('reports.saldo.summary.biTpl', { percent: bar.percent })}
            text={t('reports.saldo.summary.biWarn')}
          />
        )}
        {data.month.ledger_gap !== 0 && (
          <SumNote
            title={t('reports.saldo.month.gapTpl', { gap: fmtIDR(Math.abs(data.month.ledger_gap)) })}
            text={t('reports.saldo.month.gapHint')}
          />
        )}
      </ReportSum>
    ),
  } as const;
  // Names the file after the month. The members' file has a name of its own, as its balances don't
  // belong to a month.
  const file = (days: string) => ({ period: name, days });
  // The views part only here, below the hooks, since React needs the same hooks in the same order
  // whichever view is chosen.
  if (view === 'days') {
    return (
      <TablePane
        {...frame}
        file={file(`harian-${fileMonth}`)}
        rows={data?.days ?? []}
        columns={dayColumns}
        keyOf={({ key }) => key}
      />
    );
  }
  // Here the table and the file take different lists from usePages: rows for the screen, all for
  // the file. After a failed page onEnd is dropped, so reaching the end doesn't ask for it over
  // and over.
  if (view === 'members') {
    return (
      <>
        <TablePane
          {...frame}
          file={{
            period: t('reports.saldo.view.members').toLowerCase(),
            days: 'per-member',
            rows: members.all,
          }}
          rows={members.rows}
          columns={memberColumns}
          keyOf={({ customer_id }) => customer_id}
          lead={{ label: 'reports.books.ar.seeMember', open: ({ customer_id }) => setMember(customer_id) }}
          onEnd={members.hasFailed ? undefined : members.more}
        />
        <MemberSheet id={member} onClose={() => setMember(null)} />
      </>
    );
  }
  // The month is what remains when neither other view is chosen. Its lines need labelOf for the
  // names of payment methods, and there are none until the data is there.
  return (
    <TablePane
      {...frame}
      file={file(fileMonth)}
      rows={data ? monthLines(data.month, t, labelOf) : []}
      columns={lineColumns}
      keyOf={({ key }) => key}
    />
  );
}
