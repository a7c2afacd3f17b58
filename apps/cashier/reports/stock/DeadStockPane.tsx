/*
 * Shows a table of goods that have lain unsold for at least a chosen number of days, with the
 * money tied up in them. The chosen tab and the chosen outlet form the parameters of the load. The
 * rows of the answer fill the table, and its totals fill the sum beside it. The same columns serve
 * the exported file, which also gets the SKU and the unit.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import type { DeadStock, DeadStockRow } from '@meradin/wire/reports/stockMoney';
import { useState } from 'react';
import { useOutlets, useTillOutlet } from '../../api/outlet/useTillOutlet';
import { fetchDeadStock } from '../../api/reports/stockMoney';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { fmtCount } from '../../kit/format/count';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';
import { OutletChoice, useReportOutlet, useReportOutletName } from '../sales/OutletChoice';

/**
 * Strings, because they double as ids of the tabs; `as const` lets the state below accept just
 * these three.
 */
const IDLE_DAYS = ['30', '60', '90'] as const;
const isEmpty = ({ count }: DeadStock) => count === 0;

/** Everything that lies on the shelves of an outlet and hasn't sold for so long. */
export function DeadStockPane() {
  const t = useT();
  const locale = useLocale();
  const own = useTillOutlet();
  // May match no single outlet, as when all of them are chosen. The till's own outlet is then
  // used, so the table still speaks of one outlet.
  const chosen = useReportOutlet();
  // Stock is told of one outlet, never of all together.
  const outlet = useOutlets().find(({ id }) => id === chosen) ?? own;
  // Decides whether the exported file names its outlet: without a name from the report choice,
  // `file.outlet` stays undefined.
  const hasOthers = useReportOutletName() !== undefined;
  const [idle, setIdle] = useState<(typeof IDLE_DAYS)[number]>('30');
  // The tab's id becomes a number here, '60' turning into 60. The same object goes to `useReport`
  // and to the fetch, so what identifies the load and what is asked for can't drift apart.
  const params = { outletId: outlet?.id ?? '', minIdleDays: Number(idle) };
  const load = useReport({ id: 'deadStock', params, fetch: () => fetchDeadStock(params), isEmpty });
  const { data } = load;
  // The catalog's plain `item_name` goes in last, beside the localized name and the variant's
  // name.
  const nameOf = (row: DeadStockRow) =>
    sizedName(row.name_localized, row.variant_name, locale, row.item_name);
  const columns: readonly Column<DeadStockRow>[] = [
    { label: 'reports.margin.item', kind: 'text', of: nameOf },
    { label: 'reports.dead.sku', kind: 'text', of: ({ sku }) => sku, onlyInFile: true },
    { label: 'reports.dead.left', kind: 'quantity', of: ({ on_hand }) => on_hand, yields: 2 },
    { label: 'reports.dead.unit', kind: 'text', of: ({ unit }) => unit, onlyInFile: true },
    { label: 'reports.dead.idle', kind: 'count', of: ({ idle_days }) => idle_days, yields: 1 },
    {
      label: 'reports.dead.tiedUp',
      kind: 'money',
      // The sum beside the table doesn't add these up; it takes `tied_up_value_minor` of the whole
      // report. Goods without a known cost are counted on a line of their own, which appears when
      // there is at least one.
      of: ({ tied_up_value_minor }) => tied_up_value_minor,
      hasTotal: true,
    },
  ];
  return (
    <TablePane
      id="deadStock"
      load={load}
      tools={
        <>
          <SegmentedTabs
            segments={IDLE_DAYS.map((id) => ({ id, label: t('reports.dead.daysTpl', { n: id }) }))}
            value={idle}
            onChange={setIdle}
          />
          <OutletChoice isOfOne />
        </>
      }
      empty={t('reports.dead.none')}
      file={{
        period: t('reports.dead.daysTpl', { n: idle }),
        days: `${idle}-hari`,
        outlet: hasOthers ? outlet?.name : undefined,
      }}
      rows={data?.rows ?? []}
      columns={columns}
      keyOf={({ item_variant_id }) => item_variant_id}
      noteOf={({ days_since_last_sale }) =>
        days_since_last_sale === null ? t('reports.dead.never') : undefined
      }
      sum={
        data && (
          <ReportSum
            label={t('reports.dead.tiedUp')}
            value={data.tied_up_value_minor}
            lines={[
              { label: t('reports.dead.outlet'), value: outlet?.name ?? '' },
              { label: t('reports.dead.items'), value: fmtCount(data.count) },
              ...(data.uncosted_count > 0
                ? [{ label: t('reports.dead.uncosted'), value: fmtCount(data.uncosted_count) }]
                : []),
            ]}
          />
        )
      }
    />
  );
}
