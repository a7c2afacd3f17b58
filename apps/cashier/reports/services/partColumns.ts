/*
 * Lays out one person's parts of the sold lines for the table and for the file made from it.
 * Columns marked onlyInFile carry the details that the screen leaves out. The time column stands
 * by itself because the staff pane also writes it into the note of each row; the rest are built by
 * a function, as they need the translation and the commission comes in only on request.
 */
import type { Translate } from '../../i18n/translate';
import type { Column } from '../frame/columns';
import type { StaffPart } from './staffParts';

/** The screen has it below the name. */
export const timeOfPart: Column<StaffPart> = {
  label: 'reports.petugas.csv.date',
  kind: 'time',
  of: ({ line }) => line.closed_at,
  // All of the outlet that the report is about.
  offsetOf: () => undefined,
  onlyInFile: true,
};

export const columnsOfParts = (t: Translate, showsCommission: boolean): readonly Column<StaffPart>[] => [
  {
    label: 'reports.petugas.csv.item',
    kind: 'text',
    // A line without a name is called by the word for a tip.
    of: ({ line }) => line.name || t('reports.petugas.kind.tip'),
  },
  timeOfPart,
  {
    label: 'reports.petugas.csv.nota',
    kind: 'text',
    of: ({ line }) => line.order_number,
    onlyInFile: true,
  },
  {
    label: 'reports.petugas.csv.kind',
    kind: 'text',
    of: ({ line }) => t(`reports.petugas.kind.${line.kind}`),
    onlyInFile: true,
  },
  {
    label: 'reports.petugas.csv.qty',
    kind: 'quantity',
    of: ({ line }) => line.qty,
    onlyInFile: true,
  },
  { label: 'reports.petugas.csv.lineAmount', kind: 'money', of: ({ line }) => line.amount, onlyInFile: true },
  { label: 'reports.petugas.staff', kind: 'text', of: ({ name }) => name, onlyInFile: true },
  {
    label: 'reports.petugas.csv.role',
    kind: 'text',
    // A null role is passed on as it is, so no text is looked up for it.
    of: ({ role }) => role && t(`reports.petugas.role.${role}`),
    yields: 2,
  },
  ...(showsCommission
    ? [
        {
          ...({ label: 'reports.petugas.komisi', kind: 'money', yields: 1, hasTotal: true } as const),
          // A tip has null here, not 0, while a missing commission in any other role counts as 0.
          of: ({ role, commission = 0 }: StaffPart) => (role === 'tip' ? null : commission),
        },
      ]
    : []),
  { label: 'reports.petugas.csv.credited', kind: 'money', of: ({ credited }) => credited, hasTotal: true },
];
