/*
 * Turns taps on a StepRow into a new minute of the day for the caller, going round at midnight.
 */
import { useLocale, useT } from '../i18n/I18nProvider';
import { StepRow } from './StepRow';
import { hm } from './tariff/tariffText';

const STEP_MIN = 30;
const DAY_MIN = 1440;

/** A minute of the day, half an hour at a tap. */
export function TimeRow(props: {
  label: string;
  minute: number;
  onChange: (minute: number) => void;
  last?: boolean;
}) {
  const t = useT();
  const locale = useLocale();
  const { label, minute, onChange } = props;
  // A day is added first because the remainder of a negative number is negative: from 0, a step
  // back gives 1410, which is 23:30, and from 1410 a step on gives 0.
  const by = (step: number) => () => onChange((minute + step + DAY_MIN) % DAY_MIN);
  return (
    <StepRow
      label={label}
      names={[t('outletSettings.earlierTpl', { label }), t('outletSettings.laterTpl', { label })]}
      text={hm(minute, locale)}
      onLess={by(-STEP_MIN)}
      onMore={by(STEP_MIN)}
      last={props.last}
    />
  );
}
