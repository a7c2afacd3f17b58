/** When somebody had looked into the drawer of shift `s`. */
export const COUNTED_AT = 'IIF(s.closed_by_user_id IS NULL AND s.counted_cash IS NULL, NULL, s.closed_at)';
/** Of money that was spent: its drawer has been counted before it turned out to be wrong. */
export const IS_COUNTED = `COALESCE(money = 'drawer' AND (voided_at > counted_at OR (at < begun_at AND voided_at >= begun_at)), 0)`;
/** What was undone on the day on which it was written down has never been, unless a count had found it by then. */
export const WAS_BOOKED = `(voided_at IS NULL OR DATE(voided_at, places.day) > DATE(written_at, places.day) OR ${IS_COUNTED})`;
