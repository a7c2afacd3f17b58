import { mulDivRemainder } from '../../money/mulDiv.ts';
import { RentalPriceError } from '../types.ts';

export interface RentalMinutesRefundInput {
  lineNet: number;
  /** The line's entertainment tax. */
  linePh: number;
  lineService: number;
  billedMinutes: number;
  /** Minutes refunded before. */
  alreadyMinutes: number;
  minutes: number;
}

/** The money of some of a line's minutes. Each refund is a step of one running sum, so all of them return the line. */
export function rentalRefundByMinutes(input: RentalMinutesRefundInput): {
  net: number;
  ph: number;
  service: number;
} {
  const { billedMinutes, alreadyMinutes, minutes } = input;
  const refunded = alreadyMinutes + minutes;
  if (!(billedMinutes > 0 && minutes >= 1 && alreadyMinutes >= 0 && refunded <= billedMinutes)) {
    throw new RentalPriceError('refund_minutes_invalid');
  }
  const shareUpTo = (amount: number, minute: number) => {
    const { quotient, remainder } = mulDivRemainder(amount, minute, billedMinutes);
    return remainder < 0 ? quotient - 1 : quotient;
  };
  const step = (amount: number) => shareUpTo(amount, refunded) - shareUpTo(amount, alreadyMinutes);
  return { net: step(input.lineNet), ph: step(input.linePh), service: step(input.lineService) };
}
