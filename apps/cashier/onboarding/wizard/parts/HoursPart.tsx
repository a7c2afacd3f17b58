import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { HourRow } from '../../../kit/settings/HourRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import type { SetupAnswers } from '../answers';

type Hours = NonNullable<SetupAnswers['hours']>;

/** When the place is open; both times empty for one that never closes. */
export function HoursPart(props: { hours: Hours; usual: Hours; onChange: (hours: Hours) => void }) {
  const t = useT();
  const { hours, usual, onChange } = props;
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
        last
      />
    </View>
  );
}
