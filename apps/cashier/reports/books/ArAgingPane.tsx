/*
 * Shows what customers still owe as a table by age, with the totals above it. The load brings two
 * things: the aging rows, and a list of unlinked orders that stand as notes under the totals. A
 * row leads either to one sale or to the customer, a note leads to its sale, and two separate
 * states say which sheet is open. Closing the customer's sheet fetches the report again.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ArAgingRow } from '@meradin/wire/books/aging';
import { useState } from 'react';
import { type ArAging, fetchArAging } from '../../api/books/books';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { MemberSheet, type SaleRef, SaleSheet } from '../frame/BehindRow';
import type { Column } from '../frame/columns';
import { SumNote } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';
import { AgingSum } from './AgingSum';
import { AGES } from './ages';

/**
 * When unlinked is null, unlinked?.length is undefined and not 0, so the report doesn't count as
 * empty. That keeps the note about unknown orders on screen even if there are no rows.
 */
const isEmpty = ({ aging, unlinked }: ArAging) => aging.rows.length === 0 && unlinked?.length === 0;

/** Who hasn't paid yet, and since when. */
export function ArAgingPane() {
  const t = useT();
  const today = businessToday(clockNow(), outletClock(useTillOutlet()));
  // The day is in the params as well as in the fetch; both have to name the same one.
  const load = useReport({ id: 'arAging', params: { today }, fetch: () => fetchArAging(today), isEmpty });
  const [member, setMember] = useState<string | null>(null);
  const [sale, setSale] = useState<SaleRef | null>(null);
  // Before the first load both are undefined. That differs from an unlinked of null, which comes
  // with loaded data and gets a note of its own.
  const { aging, unlinked } = load.data ?? {};
  // The phone number is left out of the table and goes only into the file. The oldest day yields
  // first with 1, then the ages from 2 on, by their place in AGES.
  const columns: readonly Column<ArAgingRow>[] = [
    {
      label: 'reports.books.ar.col.customer',
      kind: 'text',
      // Uses || and not ??, so that an empty name gets the replacement text too.
      of: (row) => row.customer_name || t('reports.books.ar.unnamedCustomer'),
    },
    { label: 'reports.books.ar.col.phone', kind: 'text', of: (row) => row.customer_phone, onlyInFile: true },
    { label: 'reports.books.ar.col.oldest', kind: 'day', of: (row) => row.oldest_on, yields: 1 },
    ...AGES.map(
      (age, at): Column<ArAgingRow> => ({
        label: `reports.books.age.${age}`,
        kind: 'money',
        yields: 2 + at,
        hasTotal: true,
        // For the age '0_30' this reads bucket_0_30_minor; the names in AGES have to match the
        // fields of the row.
        of: (row) => row[`bucket_${age}_minor`],
      }),
    ),
    {
      label: 'reports.books.ar.col.total',
      kind: 'money',
      of: (row) => row.total_outstanding_minor,
      hasTotal: true,
    },
  ];
  return (
    <>
      <TablePane
        id="arAging"
        load={load}
        file={{ period: t('reports.item.arAging').toLowerCase(), days: aging?.as_of ?? today }}
        empty={t('reports.books.ar.none')}
        rows={aging?.rows ?? []}
        columns={columns}
        keyOf={({ customer_id }) => customer_id}
        lead={{
          label: 'reports.books.ar.see',
          // A row that carries a sale of its own opens that sale; the others open the customer by
          // id. Just one of the two states is set, so one press never opens both sheets.
          open: ({ sale, customer_id }) => (sale ? setSale(sale) : setMember(customer_id)),
        }}
        sum={
          aging && (
            <AgingSum
              label={t('reports.term.receivable.name')}
              term="receivable"
              total={aging.total_outstanding_minor}
              totalOf={(age) => aging[`total_${age}_minor`]}
            >
              {unlinked === null && <SumNote title={t('reports.books.ar.unlinkedUnknown')} />}
              {unlinked?.map((order) => (
                <SumNote
                  key={order.id}
                  title={t('reports.books.ar.unlinkedTpl', { number: order.order_number })}
                  text={fmtIDR(order.amount_minor)}
                  onPress={() => setSale(order)}
                />
              ))}
            </AgingSum>
          )
        }
      />
      <MemberSheet
        id={member}
        onClose={() => {
          // The report is fetched again at each close, whether or not anything changed, so that a
          // debt settled meanwhile doesn't stay in the table.
          setMember(null);
          load.refresh();
        }}
      />
      <SaleSheet sale={sale} onClose={() => setSale(null)} />
    </>
  );
}
