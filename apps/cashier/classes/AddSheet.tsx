import type { KelasSession } from '@meradin/wire/classes/classes';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { mayTryClass } from '../api/classes/classes';
import { NameRow } from '../customers/picker/CustomerRow';
import { CustomerSearchSheet } from '../customers/picker/CustomerSearchSheet';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtNum } from '../kit/format/money';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { nameCandidateFromQuery } from '../order/customerName';
import { placeSum } from './usePayForClass';

export interface Somebody {
  /** Null for a guest who has only told their name. */
  id: string | null;
  name: string;
}

/** Whether somebody tries a class, pays for it now, or owes it. */
export type Said = 'tries' | 'pays' | 'owes';

/** One more for a class. Whoever may try it says whether they do. */
export function AddSheet(props: {
  session: KelasSession;
  hint?: string | undefined;
  /** Nothing that they have paid ahead lets them in, and the class can be tried. */
  mayTry: (customerId: string) => boolean;
  onAdd: (somebody: Somebody, said?: Said) => void;
  onClose: () => void;
}) {
  const { session, onAdd, onClose } = props;
  const t = useT();
  const [newcomer, setNewcomer] = useState<Somebody | null>(null);
  const [isPicked, setPicked] = useState(false);
  const add = (somebody: Somebody, said?: Said) => {
    onAdd(somebody, said);
    onClose();
  };
  const pick = async (id: string, name: string) => {
    if (!props.mayTry(id)) return add({ id, name });
    // Nobody else is chosen while the server is asked.
    setPicked(true);
    // Without a connection, their word counts.
    const isNew = await mayTryClass(session.id, id).catch(() => true);
    // Not everybody who may try wants to: some have been here before this till.
    if (isNew) setNewcomer({ id, name });
    else add({ id, name }, 'owes');
  };
  if (!newcomer)
    return (
      <CustomerSearchSheet
        open={!isPicked}
        title={session.name}
        subtitle={props.hint}
        onClose={onClose}
        onPick={({ id, name }) => void pick(id, name)}
        below={(query) => {
          const name = nameCandidateFromQuery(query);
          return name ? <NameRow name={name} onPress={() => add({ id: null, name })} /> : null;
        }}
      />
    );
  return (
    <ModalSheet
      title={newcomer.name}
      subtitle={props.hint ?? session.name}
      width={440}
      onClose={onClose}
      footer={
        <>
          <GhostButton onPress={() => add(newcomer, 'tries')}>{t('kelas.place.trial')}</GhostButton>
          <PrimaryCta
            label={t('kelas.payTpl', { amount: fmtNum(placeSum(session)) })}
            onPress={() => add(newcomer, 'pays')}
            style={styles.main}
          />
        </>
      }
    />
  );
}

const styles = StyleSheet.create({ main: { flex: 1, maxWidth: 360 } });
