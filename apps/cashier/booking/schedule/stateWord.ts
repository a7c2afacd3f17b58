import type { BookingBlock } from '@meradin/domain/booking/day/board';
import type { Translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';

/** Short enough for a block of the schedule. */
export const lateWord = (minutes: number, t: Translate): string =>
  minutes < 60
    ? t('booking.board.state.lateMin', { n: minutes })
    : t('booking.board.state.lateHours', { h: Math.floor(minutes / 60), m: minutes % 60 });

/** What a block says of itself; nothing while all goes as planned. */
export function stateWord(
  { state, lateMin, ownTill, deviceName }: Pick<BookingBlock, 'state' | 'lateMin' | 'ownTill' | 'deviceName'>,
  t: Translate,
): string {
  switch (state) {
    case 'booked':
      return '';
    case 'late':
      return lateWord(lateMin, t);
    case 'walkin':
      return ownTill || !deviceName
        ? t('booking.board.state.walkin')
        : t('booking.board.state.walkinTill', { till: deviceName });
    default:
      return t(`booking.board.state.${state}`);
  }
}

/** "DP 70.000 sudah dibayar", or how much is still asked for. */
export function dpWord(
  { dpPaid, dpAmount, state }: Pick<BookingBlock, 'dpPaid' | 'dpAmount' | 'state'>,
  t: Translate,
): string {
  if (dpPaid > 0) return t('booking.board.dpPaid', { amount: fmtNum(dpPaid) });
  const isAsked = dpAmount && ['booked', 'late'].includes(state);
  return isAsked ? t('booking.board.dp', { amount: fmtNum(dpAmount) }) : '';
}
