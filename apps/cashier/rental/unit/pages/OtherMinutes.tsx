/*
 * Shows a plain button while `typed` is null and an amount entry once it is a number; the parent
 * owns the value and gets each change through `onType`.
 */
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { AmountEntry } from '../AmountEntry';

/**
 * 24 × 60, one full day. An entry of 1,441 is not passed on, so the last accepted number stays.
 */
const MOST_MINUTES = 1_440;

export interface TypedMinutes {
  /** Null while one of the usual choices will do. */
  typed: number | null;
  onType: (minutes: number | null) => void;
}

/** For the guest who wants 45 minutes. */
export function OtherMinutes({ typed, onType }: TypedMinutes) {
  const t = useT();
  if (typed === null) {
    return (
      <GhostButton testID="time-other" onPress={() => onType(0)}>
        {t('rental.more.other')}
      </GhostButton>
    );
  }
  return (
    <AmountEntry
      label={t('rental.more.other')}
      amount={typed}
      text={t('rental.minutesTpl', { n: typed })}
      onChange={(minutes) => minutes <= MOST_MINUTES && onType(minutes)}
    />
  );
}
