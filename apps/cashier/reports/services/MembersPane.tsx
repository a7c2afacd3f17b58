/*
 * Shows which memberships were sold over the chosen days, as a table with a sum beside it.
 * useDaysReport loads the answer, and the same sales rows feed both the table and the amount that
 * heads the sum, so the two cannot drift apart. The SPP figures, check-ins and visitors have no
 * rows of their own and appear as lines of the sum.
 */
import type { MemberFigures, MemberSales } from '@meradin/wire/reports/sessionReports';
import { fetchMemberReport } from '../../api/reports/sessionReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

/**
 * Days without a sale still count as filled when somebody came or an SPP figure is not 0: no sales
 * and 3 check-ins give 0 + 3 = 3. Object.values takes in whatever fields spp has, so a figure
 * added to it later counts too.
 */
const isEmpty = ({ sales, checkins, spp }: MemberFigures) =>
  sales.length + checkins === 0 && Object.values(spp).every((figure) => figure === 0);

/** Which memberships sold, to new members and to those who stay, and how many came. */
export function MembersPane() {
  const t = useT();
  const { load, tools, file } = useDaysReport({ id: 'members', fetch: fetchMemberReport, isEmpty });
  // spp gets no default: it stays undefined until the data is there, and that keeps the sum from
  // being drawn over made-up zeros.
  const { sales = [], spp, checkins = 0, visitors = 0 } = load.data ?? {};
  const kindOf = ({ kind }: MemberSales) => t(`reports.members.kind.${kind}`);
  const columns: readonly Column<MemberSales>[] = [
    { label: 'reports.members.plan', kind: 'text', of: ({ name }) => name },
    { label: 'reports.members.kind', kind: 'text', of: kindOf, onlyInFile: true },
    { label: 'reports.members.count', kind: 'count', of: ({ count }) => count, yields: 1, hasTotal: true },
    { label: 'reports.members.amount', kind: 'money', of: (row) => row.amount_minor, hasTotal: true },
  ];
  // Adds the sales rows alone. SPP money and late fees stand on their own lines and are not added
  // here.
  const sold = sales.reduce((sum, { amount_minor }) => sum + amount_minor, 0);
  return (
    <TablePane
      id="members"
      load={load}
      tools={tools}
      file={file}
      empty={t('reports.members.none')}
      rows={sales}
      columns={columns}
      keyOf={({ item_id, kind }) => `${item_id} ${kind}`}
      noteOf={kindOf}
      sum={
        spp && (
          <ReportSum
            label={t('reports.members.sold')}
            value={sold}
            lines={[
              ...(spp.months !== 0 || spp.amount_minor !== 0
                ? [{ label: t('reports.members.sppTpl', { n: spp.months }), value: spp.amount_minor }]
                : []),
              ...(spp.late_fee_minor !== 0
                ? [{ label: t('reports.members.lateFee'), value: spp.late_fee_minor }]
                : []),
              { label: t('reports.members.checkins'), value: fmtCount(checkins) },
              { label: t('reports.members.visitors'), value: fmtCount(visitors) },
            ]}
          />
        )
      }
    />
  );
}
