/*
 * Groups customers by how they buy and lets the reader narrow the table to one group. The whole
 * list arrives in one answer, so chips, counts and sums are all worked out here without another
 * request. Choosing a group changes only the rows of the table; the summary and the file keep to
 * all customers. Pressing a row's link puts a customer's id into state, which opens the member
 * sheet, and closing the sheet clears it.
 */
import type { Rfm, RfmCustomer, RfmSegment } from '@meradin/wire/reports/customerReports';
import { useState } from 'react';
import { fetchRfm } from '../../api/reports/customerReports';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtCount } from '../../kit/format/count';
import { MemberSheet } from '../frame/BehindRow';
import type { Column } from '../frame/columns';
import { ReportSum, SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';

/** The best customers first. */
export const RFM_SEGMENTS: readonly RfmSegment[] = [
  'champions',
  'loyal',
  'potential_loyalist',
  'new',
  'promising',
  'needs_attention',
  'at_risk',
  'about_to_sleep',
  'hibernating',
  'lost',
];

const isEmpty = ({ customers }: Rfm) => customers.length === 0;
/**
 * Kept outside the component, so that each render passes the very same object as params.
 */
const NONE = {};

/** Who comes often, and who has begun to stay away. */
export function RfmPane() {
  const t = useT();
  const load = useReport({ id: 'rfm', params: NONE, fetch: fetchRfm, isEmpty });
  // Null stands for all customers, and the chip for all is active then.
  const [segment, setSegment] = useState<RfmSegment | null>(null);
  // The id of the customer whose sheet is open; null while it is closed.
  const [member, setMember] = useState<string | null>(null);
  const all = load.data?.customers ?? [];
  // Counts over the full list and not the rows shown, so the numbers on the chips stay put when
  // one is chosen. Groups that count 0 get no chip.
  const countOf = (wanted: RfmSegment) => all.filter((each) => each.segment === wanted).length;
  // What all customers spent together, whichever chip is active. It can therefore be more than the
  // spending of the rows on screen.
  const spent = all.reduce((sum, { spent_minor }) => sum + spent_minor, 0);
  const columns: readonly Column<RfmCustomer>[] = [
    { label: 'reports.rfm.customer', kind: 'text', of: ({ name }) => name },
    { label: 'reports.rfm.phone', kind: 'text', of: ({ phone }) => phone, onlyInFile: true },
    {
      label: 'reports.rfm.group',
      kind: 'text',
      // Has a column only in the file. On screen the group stands in the note of a row, and only
      // while no chip is active, since with one chosen every row would say the same.
      of: (row) => t(`reports.rfm.segment.${row.segment}`),
      onlyInFile: true,
    },
    { label: 'reports.rfm.last', kind: 'day', of: ({ last_on }) => last_on, yields: 1 },
    { label: 'reports.rfm.orders', kind: 'count', of: ({ orders }) => orders, yields: 2 },
    { label: 'reports.rfm.spent', kind: 'money', of: ({ spent_minor }) => spent_minor, hasTotal: true },
  ];
  // The customers a shop may still win back get a note, which chooses their chip when pressed.
  // With none at risk there is no note. The best customers in the summary are two groups added: 3
  // champions and 5 loyal ones make 8.
  const leaving = countOf('at_risk');
  return (
    <>
      <TablePane
        id="rfm"
        load={load}
        file={{ period: t('reports.item.rfm').toLowerCase(), days: 'pelanggan', rows: all }}
        empty={t('reports.rfm.none')}
        filters={
          <ChipRow>
            <FilterChip
              label={t('reports.rfm.all')}
              count={all.length}
              active={segment === null}
              onPress={() => setSegment(null)}
            />
            {RFM_SEGMENTS.filter((each) => countOf(each) > 0).map((each) => (
              <FilterChip
                key={each}
                label={t(`reports.rfm.segment.${each}`)}
                count={countOf(each)}
                active={segment === each}
                onPress={() => setSegment(each)}
              />
            ))}
          </ChipRow>
        }
        rows={segment ? all.filter((each) => each.segment === segment) : all}
        columns={columns}
        keyOf={({ customer_id }) => customer_id}
        noteOf={(row) => (segment ? undefined : t(`reports.rfm.segment.${row.segment}`))}
        lead={{ label: 'reports.books.ar.seeMember', open: ({ customer_id }) => setMember(customer_id) }}
        sum={
          <ReportSum
            label={t('reports.rfm.total')}
            term="rfm"
            value={fmtCount(all.length)}
            lines={[
              { label: t('reports.rfm.spent'), value: spent },
              { label: t('reports.rfm.best'), value: fmtCount(countOf('champions') + countOf('loyal')) },
            ]}
          >
            {leaving > 0 && (
              <SumNote
                title={t('reports.rfm.leavingTpl', { n: leaving })}
                text={t('reports.rfm.leavingHint')}
                onPress={() => setSegment('at_risk')}
              />
            )}
          </ReportSum>
        }
      />
      <MemberSheet id={member} onClose={() => setMember(null)} />
    </>
  );
}
