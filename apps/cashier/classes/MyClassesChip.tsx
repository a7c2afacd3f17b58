/*
 * Puts a chip on the gate for somebody who teaches today, and opens their classes over the whole
 * screen. The outer component checks the outlet and the right to record attendance; the inner one
 * loads the week and decides each minute whether the chip is due. The view inside gets the
 * person's id, so it starts with their own classes.
 */
import { kelasNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { AppModal } from '../kit/modal/AppModal';
import { useThemeOnly } from '../kit/theme/useTheme';
import { GateBar, GateChip } from '../session/gate/GateBar';
import { useCan } from '../session/permissions/useCan';
import { useSession } from '../session/SessionContext';
import { useMinuteNow } from '../sync/useMinuteNow';
import { ClassesView } from './ClassesView';
import { teachesAClass } from './classState';
import { useClassWeek } from './useClassWeek';

/**
 * Below this window width the chip shows its icon without the word.
 */
const WORDS_FROM = 1000;

/** Who holds a class today marks who comes, though nobody has opened a shift yet. */
export function MyClassesChip() {
  const outlet = useTillOutlet();
  const mayRecord = useCan('kelas.attendance.record');
  // The check stands outside `Chip` so that its hooks run with an outlet at hand, and no week is
  // loaded for somebody who couldn't use the chip.
  return outlet && kelasNavShown(outlet) && mayRecord ? <Chip outlet={outlet} /> : null;
}

function Chip({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  // This staff id is what the classes are matched against, here and in `ClassesView`.
  const userId = useSession().session?.staffId ?? '';
  const now = useMinuteNow(true);
  const today = businessToday(now, outletClock(outlet));
  // Until the week is there, `sessionsOn` may give nothing; the empty list below then means no
  // chip rather than an error.
  const { sessionsOn } = useClassWeek(outlet.id, today);
  const [open, setOpen] = useState(false);
  // The last class may end while its instructor still marks who came.
  if (!open && !teachesAClass(sessionsOn(today) ?? [], userId, now)) return null;
  // Once closed, the check above counts again, so the chip can go away together with the modal if
  // the class has ended meanwhile.
  const close = () => setOpen(false);
  return (
    <>
      <GateChip
        icon={I.Calendar}
        label={t('kelas.mine')}
        iconOnly={width < WORDS_FROM}
        onPress={() => setOpen(true)}
      />
      <AppModal visible={open} onRequestClose={close} label={t('kelas.mine')}>
        <View
          style={[
            styles.page,
            { backgroundColor: theme.surface, paddingTop: insets.top, paddingBottom: insets.bottom },
          ]}
        >
          <View style={styles.bar}>
            <GateBar height={60}>
              <GateChip icon={I.ArrowL} label={t('common.back')} onPress={close} />
            </GateBar>
          </View>
          <ClassesView userId={userId} />
        </View>
      </AppModal>
    </>
  );
}

/**
 * The modal's content covers the screen from edge to edge, which is why the page adds the safe
 * area insets as padding itself.
 */
const styles = StyleSheet.create({
  page: StyleSheet.absoluteFill,
  bar: { paddingHorizontal: 16 },
});
