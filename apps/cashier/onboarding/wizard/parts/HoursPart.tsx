/*
 * Edits the opening and closing time, or marks the place as open all day, and offers the time zone
 * if one is passed in. It holds no state: each change is handed up as a full pair of times.
 */
import type { OutletZone } from '@meradin/domain/outlet/timeZone';
import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { HourRow } from '../../../kit/settings/HourRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { ZoneRow } from '../../../kit/settings/ZoneRow';
import type { SetupAnswers } from '../answers';

type Hours = NonNullable<SetupAnswers['hours']>;

/** When the place is open; both times empty for one that never closes. */
export function HoursPart(props: {
  hours: Hours;
  /**
   * Put in when all day is switched off, since the empty times that stood for it leave nothing to
   * return to.
   */
  usual: Hours;
  /** Where the outlet has none yet. */
  zone: OutletZone | undefined;
  onChange: (hours: Hours) => void;
  onZone: (zone: OutletZone) => void;
}) {
  const t = useT();
  const { hours, usual, zone, onChange } = props;
  // Takes both times to be empty. With only one missing, the rows stay so that it can be filled
  // in.
  const isAllDay = !hours.opens_at && !hours.closes_at;
  return (
    <View>
      {!isAllDay && (
        <>
          <HourRow
            label={t('setup.opens')}
            value={hours.opens_at}
            onChange={(opens_at) => onChange({ ...hours, opens_at })}
          />
          <HourRow
            label={t('setup.closes')}
            value={hours.closes_at}
            onChange={(closes_at) => onChange({ ...hours, closes_at })}
          />
        </>
      )}
      <ToggleRow
        label={t('setup.allDay')}
        value={isAllDay}
        onChange={(allDay) => onChange(allDay ? { opens_at: '', closes_at: '' } : usual)}
        last={!zone}
      />
      {zone && <ZoneRow zone={zone} onChange={props.onZone} />}
    </View>
  );
}
