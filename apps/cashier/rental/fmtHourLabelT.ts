/** How long somebody plays. */
export { timeSpan as fmtHourLabelT } from '../kit/format/timeSpan';
