/*
 * Remembers which view is chosen and gives that view the row of chips as a node, so the view
 * itself decides where the chips stand in its table. A press changes the key, and the next render
 * calls another entry of the same record that the chips are listed from.
 */
import { type ReactElement, type ReactNode, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { PrepaidHours } from './PrepaidHours';
import { RentalBookings } from './RentalBookings';
import { RentalChanges } from './RentalChanges';
import { RentalStaff } from './RentalStaff';
import { RentalTax } from './RentalTax';
import { RentalUnits } from './RentalUnits';

/** Each with an answer of its own: nobody looks at all of them. */
const VIEWS: Record<string, (views: ReactNode) => ReactElement> = {
  units: (views) => <RentalUnits views={views} />,
  // The same component as for units, so React keeps its state when somebody switches between the
  // two; the other views are mounted anew.
  hours: (views) => <RentalUnits views={views} isByHour />,
  staff: (views) => <RentalStaff views={views} />,
  tax: (views) => <RentalTax views={views} />,
  kuota: (views) => <PrepaidHours views={views} />,
  booking: (views) => <RentalBookings views={views} />,
  review: (views) => <RentalChanges views={views} />,
};

/** What was rented by the hour, whose bill was paid on these days. */
export function RentalPane() {
  const t = useT();
  // Starts with a key of VIEWS and is only set to others of its keys, which is what the non-null
  // assertion below relies on.
  const [view, setView] = useState('units');
  return VIEWS[view]!(
    <ChipRow>
      {Object.keys(VIEWS).map((each) => (
        <FilterChip
          key={each}
          label={t(`reports.rental.view.${each}`)}
          active={view === each}
          onPress={() => setView(each)}
        />
      ))}
    </ChipRow>,
  );
}
