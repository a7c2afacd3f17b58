import { SelectChip } from '../../kit/controls/SelectChip';
import type { ServicePerson } from './useServiceStaff';

/** One of them, or none in particular. */
export const PersonChips = (props: {
  people: readonly ServicePerson[];
  /** What it is called to name nobody. */
  anybody: string;
  chosen: string | null;
  onChoose: (id: string | null) => void;
}) => (
  <>
    <SelectChip label={props.anybody} selected={props.chosen === null} onPress={() => props.onChoose(null)} />
    {props.people.map(({ id, shortName }) => (
      <SelectChip
        key={id}
        label={shortName}
        selected={props.chosen === id}
        onPress={() => props.onChoose(id)}
      />
    ))}
  </>
);
