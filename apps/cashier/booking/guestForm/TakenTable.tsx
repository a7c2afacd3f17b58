/*
 * Turns a refused save into a choice. takenIn reads from the error who holds the table, and
 * TakenTable shows that holder and suggests another place from the tables it is given. Nothing is
 * saved here: both buttons hand the decision back to the form.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { ApiError } from '../../api/http/apiError';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { cleaningMinutesOf } from '../../api/rental/rentalConfig';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { ProblemText } from '../../kit/text/ProblemText';
import type { GuestDraft } from '../desk';
import { tablesFor } from '../guestLists';
import { playedAt } from '../playedAt';
import type { Holder } from '../seatPlan';
import { useOtherGuests } from './useOtherGuests';

/** Another till was quicker to promise a table. */
export interface Taken {
  tableId: string;
  holder: Holder;
}

/**
 * Null for all other failures, and also when no table was asked for, so the caller has to report
 * those in its own way.
 */
export function takenIn(error: unknown, tableId: string | null): Taken | null {
  // Anything but an ApiError with a body becomes an empty object, so both names are undefined and
  // the check below fails quietly.
  const { error: code, holder } = (error instanceof ApiError && error.body) || {};
  return tableId && code === 'table_reserved' && holder
    ? { tableId, holder: holder as Taken['holder'] }
    : null;
}

/** Says whose the table is, and offers the next best one. */
export function TakenTable(props: {
  taken: Taken;
  draft: GuestDraft;
  outletId: string;
  tables: readonly FloorTable[];
  onTake: (tableId: string) => void;
  /** Both can have it, one after the other; missing where hours are sold. */
  onInsist?: (() => void) | undefined;
}) {
  const t = useT();
  const locale = useLocale();
  const { taken, draft, outletId, tables } = props;
  const { contact_name: name, reserved_for } = taken.holder;
  const reservations = useOtherGuests(draft, outletId);
  // The default covers only a missing time; a null one passes through and is caught by the ??
  // below.
  const { at = 0, size, id: reservationId, minutes } = draft;
  // Cleaning counts as part of the stay, but only where a length is known: 90 minutes and 10 of
  // cleaning need 100 free ones.
  const party = {
    at: at ?? 0,
    size,
    reservationId,
    ...(minutes && { minutes: minutes + cleaningMinutesOf(outletId) }),
  };
  // The refused table is taken out by hand, since this till's own list may not know of the other
  // booking yet.
  const others = tablesFor(tables, party, reservations).filter(({ id }) => id !== taken.tableId);
  // Prefers the first place where nobody will be playing at that time; if there is none, the first
  // of the list is offered all the same.
  const other = others.find(({ id }) => playedAt(outletId, id, party.at) === null) ?? others[0];
  const code = tables.find(({ id }) => id === taken.tableId)?.code ?? '';
  const time = fmtWall(Date.parse(reserved_for), outletUtcOffsetMin(outletId), locale);
  return (
    <>
      <ProblemText style={{ fontSize: 14, lineHeight: 20, fontWeight: '600' }}>
        {t('reservasi.form.takenTpl', { code, name, time })}
      </ProblemText>
      {props.onInsist && (
        <GhostButton testID="taken-insist" onPress={props.onInsist}>
          {t('reservasi.form.insistTpl', { code })}
        </GhostButton>
      )}
      {other && (
        <GhostButton onPress={() => props.onTake(other.id)}>
          {t('reservasi.form.takeOtherTpl', { code: other.code })}
        </GhostButton>
      )}
    </>
  );
}
