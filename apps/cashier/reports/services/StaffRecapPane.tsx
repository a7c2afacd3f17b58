/*
 * Shows what the staff did and earned over the chosen days: one row for each person, or, once
 * somebody is picked by chip or row, that person's part of each line. Everything comes from one
 * load. The people bring their sums with them, staffPartsOf splits the lines for the detail, and
 * soldTogether counts them once for the outlet. The last is needed because people who share a line
 * are each credited with all of it, so their rows can add up to more than was sold.
 */
import type { PersonSums, StaffSummaryReport } from '@meradin/wire/service/staffSums';
import { useState } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { fetchStaffSummary } from '../../api/service/commission';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { requestServiceTransaksi } from '../../shell/serviceRequests';
import { type Column, cellText } from '../frame/columns';
import { ReportSum, SumNote } from '../frame/ReportSum';
import { useCellContext } from '../frame/ReportTable';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';
import { columnsOfParts, timeOfPart } from './partColumns';
import { soldTogether, staffPartsOf } from './staffParts';

/**
 * Lines without anybody named keep the report from being empty even when there are no people, so
 * that the note about them can still be seen.
 */
const isEmpty = ({ people, unassigned }: StaffSummaryReport) => people.length === 0 && unassigned.lines === 0;

/** What everybody who serves did and earned, and line by line what that was. */
export function StaffRecapPane() {
  const t = useT();
  const { load, tools, file, period, outletId } = useDaysReport({
    id: 'petugas',
    isOfOne: true,
    isEmpty,
    fetch: ({ outletId = '', from, to }) => fetchStaffSummary(outletId, from, to),
  });
  const till = useTillPairing()?.outletId;
  /** Null: everybody. */
  const [person, setPerson] = useState<string | null>(null);
  const { people = [], lines = [], unassigned, commission } = load.data ?? {};
  // The choice is kept as an id and looked up in whatever is loaded. If the person is missing from
  // other days, shown is undefined and the pane goes back to everybody; the id stays and takes
  // hold again once the person is back.
  const shown = people.find(({ id }) => id === person);
  // With nobody picked, person is null and this matches the lines that name nobody. That does no
  // harm, as the parts are drawn only when shown is set.
  const parts = staffPartsOf(lines).filter(({ staffId }) => staffId === person);
  // Takes the picked person alone, or everybody: tips of 5000 and 10000 give 15000, and 5000 with
  // the first one picked.
  const sum = (of: (one: PersonSums) => number) =>
    (shown ? [shown] : people).reduce((all, one) => all + of(one), 0);
  // A service of 50000 shared by two is credited as 50000 to each, 100000 together, but counts
  // here as 50000. Tips are left out, and so are lines that name nobody or only helpers.
  const sold = soldTogether(lines);

  // Services, goods and sales bring a total from soldTogether, since adding their rows would count
  // shared lines twice. Tips and commission give none of their own.
  const peopleColumns: readonly Column<PersonSums>[] = [
    { label: 'reports.petugas.staff', kind: 'text', of: ({ name }) => name },
    {
      label: 'reports.petugas.services',
      kind: 'count',
      of: ({ services }) => services,
      yields: 2,
      hasTotal: true,
      total: sold.services,
    },
    {
      label: 'reports.petugas.goods',
      kind: 'count',
      of: ({ goods }) => goods,
      yields: 4,
      hasTotal: true,
      total: sold.goods,
    },
    { label: 'reports.petugas.tips', kind: 'money', of: ({ tips }) => tips, yields: 3, hasTotal: true },
    ...(commission?.shown
      ? [
          {
            ...({ label: 'reports.petugas.komisi', kind: 'money', yields: 1, hasTotal: true } as const),
            of: (one: PersonSums) => one.commission,
          },
        ]
      : []),
    {
      label: 'reports.petugas.sales',
      kind: 'money',
      of: ({ sales_minor }) => sales_minor,
      hasTotal: true,
      total: sold.sales,
    },
  ];
  // Called whether or not a person is shown, as a hook must be, though only the notes of the
  // detail use it.
  const context = useCellContext();
  // Until the report has answered, commission counts as not shown, so its column cannot flash up
  // for somebody who is not to see it.
  const partColumns = columnsOfParts(t, commission?.shown ?? false);
  const chip = (id: string | null, label: string) => (
    <FilterChip key={id ?? 'all'} label={label} active={person === id} onPress={() => setPerson(id)} />
  );
  // The head figure is the picked person's own sales, or what the outlet sold with shared lines
  // counted once. The note on unassigned lines can be pressed only when the preset is today and
  // the report is of the outlet that this till is paired with; otherwise it just informs.
  const frame = {
    load,
    tools,
    empty: t('reports.petugas.none'),
    filters: (
      <ChipRow>
        {chip(null, t('reports.petugas.all'))}
        {people.map(({ id, name }) => chip(id, name))}
      </ChipRow>
    ),
    sum: load.data && (
      <ReportSum
        label={t('reports.petugas.sales')}
        value={shown ? shown.sales_minor : sold.sales}
        lines={[
          ...(commission?.shown
            ? [{ label: t('reports.petugas.komisi'), value: sum((one) => one.commission ?? 0) }]
            : []),
          { label: t('reports.petugas.tips'), value: sum(({ tips }) => tips) },
        ]}
      >
        {unassigned && unassigned.lines > 0 && (
          <SumNote
            title={t('reports.petugas.unassignedTpl', { n: unassigned.lines })}
            text={t('reports.petugas.unassignedHint')}
            onPress={period.preset === 'today' && outletId === till ? requestServiceTransaksi : undefined}
          />
        )}
      </ReportSum>
    ),
  };
  // The file of one person has the name before the days, in small letters and with hyphens for
  // spaces: "Staf Satu" gives staf-satu- and then the days. The row key needs no staff id, because
  // all parts here are of the same person.
  return shown ? (
    <TablePane
      id="petugas"
      {...frame}
      file={{ ...file, days: `${shown.name.toLowerCase().replace(/\s+/g, '-')}-${file.days}` }}
      rows={parts}
      columns={partColumns}
      keyOf={({ line, role }) => `${line.order_id} ${line.order_item_id} ${role}`}
      noteOf={(part) => `${cellText(timeOfPart, part, context)} · ${part.line.order_number}`}
    />
  ) : (
    <TablePane
      id="petugas"
      {...frame}
      file={file}
      rows={people}
      columns={peopleColumns}
      keyOf={({ id }) => id}
      lead={{ label: 'reports.petugas.see', open: ({ id }) => setPerson(id) }}
    />
  );
}
