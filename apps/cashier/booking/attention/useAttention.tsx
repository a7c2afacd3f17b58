/*
 * Builds the rows of the attention paper from the server's list, the pending writes and the unsure
 * settlements. Each matter is put into words by attentionWords and given its action by
 * useAttentionActions, then rendered under one stable key.
 */
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { BookingAttentionRow } from '@meradin/wire/booking/bookings';
import { type ReactNode, useMemo } from 'react';
import { pendingBookingWrites, type ShownDay } from '../../api/booking/bookingOverlay';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useStaying } from '../../kit/useStaying';
import { openPaper } from '../schedule/scheduleStore';
import { useUnsureSettles } from '../visit/unsureSettle';
import { AttentionRow } from './AttentionRow';
import { asUnsure, attentionItems } from './attentionItems';
import { attentionWords } from './attentionWords';
import { useAttentionActions } from './useAttentionActions';

/** What somebody has to decide about bookings, as rows of the paper. */
export function useAttention(
  day: ShownDay | undefined,
  rows: readonly BookingAttentionRow[],
  today: string,
): { key: string; row: ReactNode }[] {
  const t = useT();
  const locale = useLocale();
  const offset = utcOffsetOf(day);
  // The pending writes are read inside the memo and are not a dependency; a new day object is what
  // makes them be read again.
  const items = useMemo(
    // The day changes with the queue.
    () => attentionItems(rows, pendingBookingWrites(), day ?? { utc_offset_min: offset }),
    [rows, offset, day],
  );
  const unsure = useUnsureSettles();
  // Unsure settlements come first. The key is what an item is recognised by from one render to the
  // next.
  const shown = useStaying([...unsure.map(asUnsure), ...items], ({ key }) => key);
  // One busy flag serves all rows, so while one action runs the others are disabled too.
  const { isBusy, actionOf } = useAttentionActions(day, today);

  return shown.map(({ item, goneAt }) => {
    // Only server rows with a booking can be opened; the other sources have just their action.
    const id = item.source === 'server' ? item.row.booking_id : undefined;
    const action = actionOf(item);
    return {
      key: item.key,
      row: (
        <AttentionRow
          key={item.key}
          testID={`bp-${item.key}`}
          {...attentionWords(item, { day, today, t, locale })}
          action={action && { ...action, disabled: goneAt !== null || isBusy || action.disabled === true }}
          onOpen={id ? () => openPaper({ kind: 'booking', id }) : undefined}
        />
      ),
    };
  });
}
