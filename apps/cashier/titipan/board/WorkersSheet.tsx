/*
 * Edits who works on an order as a draft: the workers in the props seed local state, PeoplePick
 * changes that state, and the button turns it back into the wire shape for onPick. Closing without
 * pressing the button reports nothing.
 */
import type { TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import type { LinePerson } from '../../order/serviceLine';
import { PeoplePick } from '../../service/people/PeoplePick';

/** Who works on it: they earn by it once it is fetched. */
export function WorkersSheet(props: {
  title: string;
  workers: TitipanWorkers;
  label: string;
  onPick: (workers: TitipanWorkers) => void;
  onClose: () => void;
}) {
  const t = useT();
  const [people, setPeople] = useState<readonly LinePerson[]>(() =>
    props.workers.map(({ staff_id: staffId, name, kind }) => ({ staffId, name, kind })),
  );
  // At most two people go out, each with a name cut to 20 characters: of three picked, the third
  // is dropped here.
  const pick = () => {
    props.onPick(
      people
        .slice(0, 2)
        .map(({ staffId, name, kind }) => ({ staff_id: staffId, name: name.slice(0, 20), kind })),
    );
    props.onClose();
  };
  return (
    <ButtonSheet
      onClose={props.onClose}
      icon={I.User}
      title={t('titipanWorker.title')}
      subtitle={props.title}
      label={props.label}
      onPress={pick}
      disabled={people.length === 0}
    >
      <PeoplePick label={t('titipanWorker.who')} people={people} onChange={setPeople} />
    </ButtonSheet>
  );
}
