/*
 * Turns one table of the board into what TableFace draws: a tone, a word, a foot and a spoken
 * label. A look handed in, as for something rented by the hour, goes before what the table's own
 * status, booking and bills would say. Taps and long presses pass the table's id back to the
 * caller, and nothing is kept here.
 */
import type { TableShape } from '@meradin/domain/floorplan/plan';
import { addAmounts } from '@meradin/domain/money/amounts';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BoardTable } from '../board/useTablesBoard';
import { bookingTimeLabel } from '../states/bookingTimeLabel';
import { pickerStatusLook } from '../states/pickerStatus';
import { tableStatusKey } from '../states/statusLook';
import { tableElapsedTone } from '../states/tableElapsedTone';
import { tableNeedsCleaning } from '../states/tableStatus';
import { PLAN_TONES, type PlanLook } from './planTones';
import { TableFace } from './TableFace';

/** A table on the map of the board: the same tap and the same state as on its card. */
export function PlanTable(props: {
  place: BoardTable;
  shape: TableShape;
  width: number;
  height: number;
  isFaded: boolean;
  look?: PlanLook | undefined;
  /** The guests who are to sit somewhere sit here. */
  isCurrent?: boolean;
  now: number;
  onPick: (tableId: string) => void;
  onMore?: (tableId: string) => void;
}) {
  const t = useT();
  const { dark } = useThemeOnly();
  const locale = useLocale();
  const dueOf = useTabAmountDue();
  const { place, shape, width, height, look, now } = props;
  const { table, status, bills } = place;
  // A booking whose guests are seated gets its own state here, and further down the tone of a busy
  // table as long as it has no bill.
  const state = t(pickerStatusLook(status, place.booking?.seated ?? false, dark).key);
  const [first] = bills;
  // The first bill in the list sets the age, also where there are several. Without a bill it stays
  // empty.
  const age = first ? elapsedShort(elapsedMins(first.opened_at, now), t) : '';
  // The first case that fits wins: several bills give their number and the age, one bill its age
  // alone or, for "bon", the state. Without bills it is the state, followed by the time only if
  // the booking isn't seated yet. Called only where no look brings a word.
  const word = () => {
    if (bills.length > 1) return `${t('tables.card.billsTpl', { n: bills.length })} · ${age}`;
    if (first) return status === 'bon' ? state : age;
    if (status !== 'booking' || place.booking?.seated) return state;
    return `${state} ${bookingTimeLabel(table.reserved_at ?? '', now, locale, outletUtcOffsetMin(table.outlet_id))}`;
  };
  // Goes into the spoken label alone; the face shows nothing of it.
  const isUncleared = bills.length > 0 && tableNeedsCleaning(table);
  // The last entry is false for most tables, so the list is filtered before it is joined, or
  // "false" would be read aloud.
  const label = [
    t('sellCart.tableTpl', { code: table.code }),
    look?.state ?? state,
    isUncleared && t(tableStatusKey('dirty')),
  ];
  return (
    <Press
      testID={`plan-table-${table.code}`}
      label={label.filter(Boolean).join(', ')}
      onPress={() => props.onPick(table.id)}
      onLongPress={props.onMore && (() => props.onMore?.(table.id))}
      selected={props.isCurrent}
      style={props.isFaded && { opacity: 0.35 }}
    >
      <TableFace
        code={table.code}
        seats={table.seats ?? 0}
        shape={shape}
        width={width}
        height={height}
        tone={look?.tone ?? (place.booking?.seated && !first ? 'busy' : PLAN_TONES[status])}
        word={look?.word ?? word()}
        isChosen={props.isCurrent}
        isUrgent={!look && first !== undefined && tableElapsedTone(first.opened_at, now) === 'rose'}
        foot={
          look
            ? look.foot
            : first
              ? fmtNum(addAmounts(bills.map(dueOf)))
              : (status === 'booking' && table.reserved_for_name) || ''
        }
      />
    </Press>
  );
}
