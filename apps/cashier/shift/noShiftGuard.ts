import { ApiError } from '../api/http/apiError';

let noShift = false;

/** The gate says so; everywhere else money may move. */
export const setTillNoShift = (none: boolean): void => {
  noShift = none;
};
export const tillHasNoShift = () => noShift;

/** Callers treat it like the server's refusal of that code. */
export class NoShiftOpenError extends ApiError {
  override name = 'NoShiftOpenError';

  constructor() {
    super('no_shift_open: open a shift before taking or handing back money', 422, { error: 'no_shift_open' });
  }
}

export function assertShiftOpenForMoney(): void {
  if (noShift) throw new NoShiftOpenError();
}
