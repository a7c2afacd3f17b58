import type { RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { sessionGuest } from '../session/guest';
import { ChoiceRow } from './ChoiceRow';

/** Several units at once, each of which can be left out. */
export function PickUnits(props: {
  sessions: readonly RentalSession[];
  codeOf: (tableId: string) => string;
  /** What speaks for one of them, such as its clock. */
  about: (session: RentalSession) => string;
  /** Started twice: somebody has to decide that first. */
  isDouble?: (session: RentalSession) => boolean;
  /** By id. */
  left: readonly string[];
  onChange: (left: string[]) => void;
}) {
  const t = useT();
  const { sessions, codeOf, left, onChange } = props;
  return sessions.map((session) => {
    const { id, table_id } = session;
    const isDouble = props.isDouble?.(session) ?? false;
    const isIn = !isDouble && !left.includes(id);
    return (
      <ChoiceRow
        key={id}
        testID={`pick-${codeOf(table_id)}`}
        icon={isIn ? I.Check : I.Square}
        title={codeOf(table_id)}
        sub={isDouble ? t('rental.state.dobel_mulai') : sessionGuest(session)?.name}
        value={props.about(session)}
        selected={isIn}
        disabled={isDouble}
        onPress={() => onChange(isIn ? [...left, id] : left.filter((other) => other !== id))}
      />
    );
  });
}
