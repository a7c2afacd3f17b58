/*
 * Shows unpaid supplier bills as a table, one row for each supplier with a column for each age,
 * and the totals by age above it. The business day of the outlet drives the load. A row opens the
 * bills of that supplier and a button opens the form for a new bill, both only for staff who may
 * pay out. Changes made on either sheet come back through a refresh of the same load, so that rows
 * and totals stay in step.
 */
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ApAgingReport, ApAgingRow } from '@meradin/wire/books/aging';
import { useState } from 'react';
import { fetchApAging } from '../../api/books/books';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useCapMode } from '../../session/permissions/useCan';
import { useStaffSession } from '../../session/staffSession';
import { useDrawerForm } from '../../shift/movements/openDrawerSheet';
import type { Column } from '../frame/columns';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';
import { AgingSum } from './AgingSum';
import { AGES } from './ages';
import { NewSupplierBillSheet } from './NewSupplierBillSheet';
import { SupplierBillsSheet } from './SupplierBillsSheet';

/**
 * Only the supplier rows decide this; the totals aren't looked at.
 */
const isEmpty = ({ buckets }: ApAgingReport) => buckets.length === 0;

/** Which suppliers wait for their money, and for how long. */
export function ApAgingPane() {
  const t = useT();
  const outlet = useTillOutlet();
  // The day is worked out by the outlet's own clock settings. It goes into the params, the fetch
  // and the new bill sheet, so that all three mean the same day.
  const today = businessToday(clockNow(), outletClock(outlet));
  // Holds the whole row, since the sheet needs the supplier and not just an id. It stays as it was
  // when pressed, even after a refresh.
  const [shown, show] = useState<ApAgingRow | null>(null);
  const [isNew, setNew] = useState(false);
  // Anything but 'deny' counts as allowed here, so each other mode keeps both the add button and
  // the way into a supplier's bills.
  const mayPay = useCapMode('cash.pay_out') !== 'deny';
  // A bill is paid on the sheet for what the business spends.
  const follows = useDrawerForm(useStaffSession()?.staffId ?? '') === undefined;
  // The flag follows is true while no drawer form is open for this staff member and false while
  // one is, so it turns back to true when that form goes away.
  const load = useReport({
    id: 'apAging',
    params: { today },
    isEmpty,
    follows,
    fetch: () => fetchApAging(today),
  });
  const { data } = load;
  // The yields numbers run on from the due day with 1 and the count with 2 to the ages: the first
  // has at 0 and gets 3, the next gets 4. Supplier and total have none. A column put in before the
  // ages has to move their base of 3.
  const columns: readonly Column<ApAgingRow>[] = [
    { label: 'reports.books.ap.col.supplier', kind: 'text', of: (row) => row.supplier_name },
    { label: 'reports.books.ap.col.due', kind: 'day', of: (row) => row.next_due, yields: 1 },
    {
      label: 'reports.books.ap.col.count',
      kind: 'count',
      of: (row) => row.invoice_count,
      yields: 2,
      hasTotal: true,
    },
    ...AGES.map(
      (age, at): Column<ApAgingRow> => ({
        label: `reports.books.age.${age}`,
        kind: 'money',
        yields: 3 + at,
        hasTotal: true,
        // The field name is built from the age, so '0_30' reads bucket_0_30_minor. A new entry in
        // AGES needs a field of that form in the rows, and a total_ field in the report for the
        // sum.
        of: (row) => row[`bucket_${age}_minor`],
      }),
    ),
    {
      label: 'reports.books.ap.col.total',
      kind: 'money',
      of: (row) => row.total_unpaid_minor,
      hasTotal: true,
    },
  ];
  // Without the right to pay, lead is undefined and rows lead nowhere. The file is dated by the
  // report's own as_of, and by today only until data is there. Both sheets are mounted just while
  // open, so a new bill starts from an empty state each time.
  return (
    <>
      <TablePane
        id="apAging"
        load={load}
        file={{ period: t('reports.item.apAging').toLowerCase(), days: data?.as_of ?? today }}
        empty={t('reports.books.ap.none')}
        rows={data?.buckets ?? []}
        columns={columns}
        keyOf={({ supplier_id }) => supplier_id}
        lead={mayPay ? { label: 'supplierBill.look', open: show } : undefined}
        tools={
          mayPay && (
            <GhostButton icon={I.Plus} onPress={() => setNew(true)}>
              {t('supplierBill.add')}
            </GhostButton>
          )
        }
        sum={
          data && (
            <AgingSum
              label={t('reports.term.payable.name')}
              term="payable"
              total={data.total_unpaid_minor}
              totalOf={(age) => data[`total_${age}_minor`]}
            />
          )
        }
      />
      {shown && <SupplierBillsSheet supplier={shown} onChanged={load.refresh} onClose={() => show(null)} />}
      {isNew && (
        <NewSupplierBillSheet
          today={today}
          outletId={outlet?.id}
          onClose={() => setNew(false)}
          onDone={() => {
            // The form goes away first; the refresh then brings the new bill into the rows and
            // totals.
            setNew(false);
            load.refresh();
          }}
        />
      )}
    </>
  );
}
