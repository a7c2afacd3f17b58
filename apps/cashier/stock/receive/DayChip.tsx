import { addDays } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { shortDay, useOutletToday } from '../outletDay';

const MOST_DAYS = 364;

/** A day from today on. */
export function DayChip(props: {
  title: string;
  /** The key of the text that says it. */
  sayKey: string;
  day: string | undefined;
  disabled?: boolean;
  onPick: (day: string) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const today = useOutletToday();
  const [isOpen, setOpen] = useState(false);
  const { title, day } = props;
  return (
    <>
      <FilterChip
        label={day ? t(props.sayKey, { day: shortDay(day, today, locale) }) : title}
        active={day !== undefined}
        onPress={() => !props.disabled && setOpen(true)}
      />
      {isOpen && (
        <ModalSheet icon={I.Calendar} title={title} width={460} onClose={() => setOpen(false)}>
          <MonthGrid
            from={day ?? ''}
            to={day ?? today}
            earliest={today}
            today={addDays(today, MOST_DAYS)}
            onPick={(picked) => {
              props.onPick(picked);
              setOpen(false);
            }}
          />
        </ModalSheet>
      )}
    </>
  );
}
