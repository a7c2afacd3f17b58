/*
 * Offers the choices for one place in a class and carries out the one that is tapped. Each button
 * depends on the status, on how the place is paid and on what the person at the till may do. Marks
 * and cancellations are handed to classWrites, and the sheet closes without waiting for them.
 * Finding a makeup class or moving to another one swaps the choices for OtherClassSheet, and
 * onChanged is called only once that is done.
 */
import type { KelasEnrolment, KelasMark, KelasSession } from '@meradin/wire/classes/classes';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCatalog } from '../catalog/useCatalog';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtNum } from '../kit/format/money';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { cancelPlace, markPlaces } from './classWrites';
import { OtherClassSheet } from './OtherClassSheet';
import { placeSum } from './usePayForClass';

/** What else can become of somebody's place than that they come. */
export function PlaceSheet(props: {
  session: KelasSession;
  place: KelasEnrolment;
  /** Who is here can be said. */
  isOpen: boolean;
  mayEnrol: boolean;
  /** They have paid ahead, but keep that for another day. */
  onPay?: (() => void) | undefined;
  onChanged: () => void;
  onClose: () => void;
}) {
  const { session, place, isOpen, mayEnrol, onClose } = props;
  const t = useT();
  const { knownItemsById } = useCatalog();
  // While this is set, the other sheet stands in place of the choices. Nothing sets it back to
  // null, so closing that sheet closes the whole thing.
  const [other, setOther] = useState<'makeup' | 'move' | null>(null);
  const { status, access } = place;
  // An item that is not in the catalogue, or has no such rule, counts as 0 days, which hides the
  // search for a makeup class.
  const makeupDays = knownItemsById.get(session.class_item_id)?.member?.makeup_days ?? 0;
  // A makeup lesson has course access too, but is left out here: it can't be excused for yet
  // another makeup, and it can be cancelled, which a regular lesson can't.
  const isLesson = access === 'kursus' && !place.makeup_of;
  const isWaiting = status === 'waitlist';
  const isComing = status === 'booked' || isWaiting;
  // Also serves as the way back: marking 'booked' undoes a no-show or an excuse.
  const mark = (as: KelasMark['mark']) => {
    void markPlaces(session, [place.id], as);
    onClose();
  };
  // The excuse is written first, whatever follows. With 14 makeup days and the right to enrol, the
  // sheet stays to look for another class; with 0 days it closes. Whoever leaves that search early
  // has still been excused.
  const excuse = () => {
    void markPlaces(session, [place.id], 'excused');
    if (makeupDays > 0 && mayEnrol) setOther('makeup');
    else onClose();
  };
  if (other) {
    // A move passes undefined, as the limit in days belongs to makeups.
    const days = other === 'makeup' ? makeupDays : undefined;
    return (
      <OtherClassSheet
        session={session}
        place={place}
        makeupDays={days}
        onClose={onClose}
        onDone={() => {
          props.onChanged();
          onClose();
        }}
      />
    );
  }
  return (
    <ModalSheet title={place.name} subtitle={session.name} width={440} onClose={onClose}>
      <View style={styles.choices}>
        {isLesson && status !== 'excused' && status !== 'attended' && (
          <GhostButton onPress={excuse}>{t('kelas.place.excuse')}</GhostButton>
        )}
        {isLesson && status === 'excused' && makeupDays > 0 && mayEnrol && (
          <GhostButton onPress={() => setOther('makeup')}>{t('kelas.place.findMakeup')}</GhostButton>
        )}
        {isOpen && !isWaiting && status !== 'excused' && (
          <GhostButton onPress={() => mark(status === 'no_show' ? 'booked' : 'no_show')}>
            {t(status === 'no_show' ? 'kelas.place.undo' : 'kelas.place.no_show')}
          </GhostButton>
        )}
        {status === 'excused' && (
          <GhostButton onPress={() => mark('booked')}>{t('kelas.place.comesAfterAll')}</GhostButton>
        )}
        {mayEnrol && props.onPay && (
          <GhostButton onPress={props.onPay}>
            {t('kelas.payTpl', { amount: fmtNum(placeSum(session, place)) })}
          </GhostButton>
        )}
        {mayEnrol && isComing && access !== 'kursus' && (
          <GhostButton onPress={() => setOther('move')}>{t('kelas.place.move')}</GhostButton>
        )}
        {mayEnrol && isComing && !isLesson && (
          <GhostButton
            tone="danger"
            onPress={() => {
              void cancelPlace(session, place.id);
              onClose();
            }}
          >
            {t('kelas.place.cancel')}
          </GhostButton>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ choices: { gap: 8 } });
