/*
 * Edits opening hours as a switch for "all day" and, when that is off, one row for each hour. It
 * holds no state: all day is read from two empty strings, and changes go to the owner through
 * onChange.
 */
import { useT } from '../../../i18n/I18nProvider';
import { HourRow } from '../../../kit/settings/HourRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';

/** Both empty: open all day. */
export interface OpeningHours {
  opens: string;
  closes: string;
}

export const USUAL_HOURS: OpeningHours = { opens: '08:00', closes: '21:00' };

interface OpeningRowsProps {
  hours: OpeningHours;
  /** For a place that isn't open all day any more. */
  usual: () => OpeningHours;
  /**
   * Carries just the hours that changed, so the owner has to merge them into its own.
   */
  onChange: (change: Partial<OpeningHours>) => void;
}

export function OpeningRows({ hours, usual, onChange }: OpeningRowsProps) {
  const t = useT();
  // One filled hour is enough to show both rows: '08:00' with '' is not all day.
  const isAllDay = !hours.opens && !hours.closes;
  return (
    <>
      <ToggleRow
        label={t('outletSettings.allDay')}
        value={isAllDay}
        onChange={(allDay) => onChange(allDay ? { opens: '', closes: '' } : usual())}
      />
      {!isAllDay && (
        <>
          <HourRow
            label={t('outletSettings.opens')}
            value={hours.opens}
            onChange={(opens) => onChange({ opens })}
          />
          <HourRow
            label={t('outletSettings.closes')}
            value={hours.closes}
            onChange={(closes) => onChange({ closes })}
          />
        </>
      )}
    </>
  );
}
