/*
 * Lists the order lines cancelled in a period, with a sum of what was wasted and a way to the bill
 * behind each line. useDaysReport loads the data once for both filters: the chips only choose
 * between all loaded lines and those isWastedLine accepts. The same columns serve the table and
 * the exported file, while the rules on stage, waste and approval come from cancelledLineRules.
 * Opening a line sets the sale, which the sheet at the end shows until it is closed.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import type { CancelledLine, CancelledLines } from '@meradin/wire/reports/lossReports';
import { useState } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { fetchCancelledLines } from '../../api/reports/lossReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtCount } from '../../kit/format/count';
import { type SaleRef, SaleSheet } from '../frame/BehindRow';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { approvalOf, isWastedLine, stageOf, wasteIsKnown } from './cancelledLineRules';

/**
 * Goes by the number of lines and not by their amount, so cancelled lines worth 0 still make a
 * report.
 */
const isEmpty = ({ total_count }: CancelledLines) => total_count === 0;

/** What was struck off bills, and how much of it the kitchen had begun for nothing. */
export function CancelledLinesPane() {
  const t = useT();
  const locale = useLocale();
  const { load, tools, file, outletId } = useDaysReport({
    id: 'cancelledLines',
    fetch: fetchCancelledLines,
    isEmpty,
  });
  // Filters on the device; switching it fetches nothing and leaves the file alone, which gets all
  // loaded lines.
  const [onlyWasted, setOnlyWasted] = useState(false);
  const [sale, setSale] = useState<SaleRef | null>(null);
  const { data } = load;
  const lines = data?.lines ?? [];
  // Columns marked onlyInFile would crowd the screen. There the reason, the person, the approval
  // and the outlet are joined into a note under the line instead, so a change to one of them
  // usually concerns noteOf too.
  const columns: readonly Column<CancelledLine>[] = [
    {
      label: 'cancelledLines.col.item',
      kind: 'text',
      of: (line) => sizedName(line.name_localized, line.variant_name, locale, line.name),
    },
    {
      label: 'cancelledLines.col.time',
      kind: 'time',
      of: ({ cancelled_at }) => cancelled_at,
      // Taken per line, since a report over several outlets can mix time zones; one offset for all
      // would shift some of the times.
      offsetOf: ({ outlet_id }) => outletUtcOffsetMin(outlet_id),
      yields: 2,
    },
    {
      label: 'cancelledLines.col.bill',
      kind: 'text',
      of: ({ order_number }) => order_number,
      onlyInFile: true,
    },
    {
      label: 'cancelledLines.col.outlet',
      kind: 'text',
      of: ({ outlet_name }) => outlet_name,
      onlyInFile: true,
    },
    {
      label: 'cancelledLines.col.by',
      kind: 'text',
      of: ({ cancelled_by }) => cancelled_by,
      onlyInFile: true,
    },
    { label: 'cancelledLines.col.reason', kind: 'text', of: ({ reason }) => reason, onlyInFile: true },
    {
      label: 'cancelledLines.col.approval',
      kind: 'text',
      // The file tells every kind of approval, the note on screen only an approval by name:
      // 'self_pin' and 'none' are left out there.
      of: (line) => approvalOf(t, line),
      onlyInFile: true,
    },
    { label: 'cancelledLines.col.stage', kind: 'text', of: (line) => stageOf(t, line), yields: 1 },
    { label: 'cancelledLines.col.qty', kind: 'quantity', of: ({ qty }) => Number(qty), yields: 3 },
    { label: 'cancelledLines.col.amount', kind: 'money', of: (line) => line.amount_minor, hasTotal: true },
  ];
  // The sum gives an amount only if the stage of at least one line is known. With 5 lines, 5 of
  // them unknown, it says so in words; with 4 unknown it shows wasted_minor, even if that is 0.
  return (
    <>
      <TablePane
        id="cancelledLines"
        load={load}
        tools={tools}
        file={{ ...file, rows: lines }}
        empty={t('cancelledLines.empty')}
        filters={
          <ChipRow>
            <FilterChip
              label={t('cancelledLines.all')}
              count={lines.length}
              active={!onlyWasted}
              onPress={() => setOnlyWasted(false)}
            />
            <FilterChip
              label={t('cancelledLines.wasted')}
              count={data?.wasted_count ?? 0}
              active={onlyWasted}
              onPress={() => setOnlyWasted(true)}
            />
          </ChipRow>
        }
        rows={onlyWasted ? lines.filter(isWastedLine) : lines}
        columns={columns}
        keyOf={({ id }) => id}
        noteOf={(line) =>
          [
            line.reason,
            line.cancelled_by,
            line.approval === 'approved' && approvalOf(t, line),
            !outletId && line.outlet_name,
          ]
            .filter(Boolean)
            .join(' · ')
        }
        lead={{
          label: 'cancelledLines.seeBill',
          open: (line) =>
            setSale({ id: line.order_id, outlet_id: line.outlet_id, opened_at: line.order_opened_at }),
        }}
        sum={
          data && (
            <ReportSum
              label={t('cancelledLines.wasted')}
              value={wasteIsKnown(data) ? data.wasted_minor : t('cancelledLines.stage.unknown')}
              lines={[
                {
                  label: t('cancelledLines.countTpl', { n: fmtCount(data.total_count) }),
                  value: data.total_minor,
                },
              ]}
            />
          )
        }
      />
      <SaleSheet sale={sale} onClose={() => setSale(null)} />
    </>
  );
}
