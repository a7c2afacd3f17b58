/*
 * Reports on packages over the chosen days in two tables that share one load: the figures of each
 * package, and the uses that were flagged. The two answers are fetched side by side and joined, so
 * they load, fail and refresh together. Local state says which table is asked for, which flag is
 * open and which bill. The flag sheet hands over to the bill, and a review refreshes the load so
 * that the table and the count on the chip follow.
 */
import type { PackFigures, PackFlag } from '@meradin/wire/reports/sessionReports';
import { useState } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import type { DaysParams } from '../../api/reports/daysQuery';
import { fetchPaketFlags, fetchPaketReport } from '../../api/reports/sessionReports';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { type SaleRef, SaleSheet } from '../frame/BehindRow';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { PackFlagSheet } from './PackFlagSheet';

interface Packs {
  packages: PackFigures[];
  flags: PackFlag[];
}

/**
 * Promise.all rejects as soon as one of the requests does, so the report fails as a whole and
 * never shows packages as if there were no flags.
 */
async function fetchPacks(days: DaysParams): Promise<Packs> {
  const [{ packages }, { flags }] = await Promise.all([fetchPaketReport(days), fetchPaketFlags(days)]);
  return { packages, flags };
}

/**
 * Flags alone are enough to show the report: no packages and 2 flags give 2.
 */
const isEmpty = ({ packages, flags }: Packs) => packages.length + flags.length === 0;

const columns: readonly Column<PackFigures>[] = [
  { label: 'reports.paket.package', kind: 'text', of: ({ name }) => name },
  { label: 'reports.paket.count', kind: 'count', of: (row) => row.sold_count, yields: 2, hasTotal: true },
  { label: 'reports.paket.sold', kind: 'money', of: (row) => row.sold_net, yields: 1, hasTotal: true },
  { label: 'reports.paket.back', kind: 'money', of: (row) => row.refunded_net, yields: 5, hasTotal: true },
  {
    ...({ label: 'reports.paket.sessions', kind: 'count', yields: 3, hasTotal: true } as const),
    // A spread object gets no types from Column, so without the as const above it 'count' would
    // widen to string.
    of: (row) => row.used_sessions,
  },
  {
    ...({ label: 'reports.paket.kept', kind: 'money', yields: 4, hasTotal: true } as const),
    of: (row) => row.recognised_breakage,
  },
  { label: 'reports.paket.used', kind: 'money', of: (row) => row.recognised_use, hasTotal: true },
];

/** What was paid ahead, what was used of it, and the uses that somebody has to look into. */
export function PaketPane() {
  const t = useT();
  const { load, tools, file } = useDaysReport({ id: 'paket', fetch: fetchPacks, isEmpty });
  // What was asked for, not what is shown: the flags table also needs at least one flag. When
  // other days have none, the packages come back although this is still true.
  const [showsFlags, setShowsFlags] = useState(false);
  // Holds the row as it was when opened. A refresh brings new rows but leaves this one as it is,
  // so reviewed_at in it does not change.
  const [flag, setFlag] = useState<PackFlag | null>(null);
  const [sale, setSale] = useState<SaleRef | null>(null);
  const { packages = [], flags = [] } = load.data ?? {};
  // Adds one figure over all packages: recognised_use of 30000 and 20000 gives 50000. With nothing
  // loaded it gives 0.
  const sum = (of: (row: PackFigures) => number) => packages.reduce((all, row) => all + of(row), 0);
  // Shared by both tables, so the sum goes on telling of the packages while the flags are shown.
  // The chips are there only when something is flagged, and the second one counts what still
  // waits: 5 flags of which 2 have reviewed_at show 3. Refunds are turned negative in the sum, so
  // refunded_net of 20000 reads as -20000.
  const frame = {
    ...({ id: 'paket', load, tools, empty: t('reports.paket.none') } as const),
    filters: flags.length > 0 && (
      <ChipRow>
        <FilterChip
          label={t('reports.paket.packages')}
          active={!showsFlags}
          onPress={() => setShowsFlags(false)}
        />
        <FilterChip
          label={t('reports.paket.flags')}
          count={flags.filter(({ reviewed_at }) => !reviewed_at).length}
          active={showsFlags}
          onPress={() => setShowsFlags(true)}
        />
      </ChipRow>
    ),
    sum: load.data && (
      <ReportSum
        label={t('reports.paket.used')}
        value={sum((row) => row.recognised_use)}
        lines={[
          { label: t('reports.paket.kept'), value: sum((row) => row.recognised_breakage) },
          { label: t('reports.paket.sold'), value: sum((row) => row.sold_net) },
          { label: t('reports.paket.back'), value: -sum((row) => row.refunded_net) },
        ]}
      />
    ),
  };
  // Made inside the component because its cells need t; the columns of the packages need only
  // their row.
  const flagColumns: readonly Column<PackFlag>[] = [
    { label: 'reports.paket.why', kind: 'text', of: (row) => t(`reports.paket.flag.${row.flag}`) },
    {
      label: 'reports.paket.at',
      kind: 'time',
      of: ({ at }) => at,
      // Each row is given the offset of its own outlet, as the flags may come from several.
      offsetOf: ({ outlet_id }) => outletUtcOffsetMin(outlet_id),
      yields: 1,
    },
    {
      ...({ label: 'reports.paket.state', kind: 'text' } as const),
      of: ({ reviewed_at }) => t(reviewed_at ? 'reports.paket.reviewed' : 'reports.paket.open'),
    },
  ];
  // The file of the flags has dicek- before its days, which keeps its name apart from the packages
  // over the same days. The key of a package joins item_id and name, so one item under two names
  // still makes two distinct rows.
  return (
    <>
      {showsFlags && flags.length > 0 ? (
        <TablePane
          {...frame}
          file={{ ...file, days: `dicek-${file.days}` }}
          rows={flags}
          columns={flagColumns}
          keyOf={({ id }) => id}
          noteOf={(row) =>
            [row.package_name, row.customer_name, row.order_number].filter(Boolean).join(' · ')
          }
          lead={{ label: 'reports.paket.look', open: setFlag }}
        />
      ) : (
        <TablePane
          {...frame}
          file={file}
          rows={packages}
          columns={columns}
          keyOf={({ item_id, name }) => `${item_id} ${name}`}
        />
      )}
      <PackFlagSheet
        flag={flag}
        onClose={() => setFlag(null)}
        onReviewed={load.refresh}
        onSeeSale={(ref) => {
          // React draws both changes at once, so the flag sheet goes in the same step in which the
          // bill comes.
          setFlag(null);
          setSale(ref);
        }}
      />
      <SaleSheet sale={sale} onClose={() => setSale(null)} />
    </>
  );
}
