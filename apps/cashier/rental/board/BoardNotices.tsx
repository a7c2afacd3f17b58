/*
 * Picks the one notice that stands above the board. The checks run in order of weight and the
 * first that applies returns: an out-of-date board, units paused together, a finished setup, and
 * at last the hint for browsers. Whatever is hidden behind a weightier notice shows up once that
 * one is gone. The last two can be dismissed, which is kept in storage as well as in state.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalPajakNeedsAction, rentalPajakStatus } from '@meradin/domain/rental/setup/pajakStatus';
import { useState } from 'react';
import { Platform } from 'react-native';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { RENTAL_WEB_NOTICE_KEY } from '../../api/storage/keys';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { useCan, useCapMode } from '../../session/permissions/useCan';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { readAlarmTested } from '../alarm/alarmTested';
import { useRentalView } from '../session/useRentalBoard';
import { dismissSetupDone, laterItems, readSetupDone } from '../setup/setupDone';
import type { UnitController } from '../unit/useUnitController';
import { NoticeRow } from './NoticeRow';
import { pauseBanner } from './pauseBanner';
import { ResumeAllSheet } from './ResumeAllSheet';
import type { RentalTileModel } from './tileModel';

/** What is to be known about the board as a whole: never more than one thing at a time. */
export function BoardNotices(props: {
  outletId: string;
  config: RentalConfig;
  utcOffsetMin: number;
  tiles: readonly RentalTileModel[];
  actions: UnitController;
}) {
  const t = useT();
  const locale = useLocale();
  const { outletId, config, utcOffsetMin } = props;
  const { staleSince } = useRentalView(outletId);
  // Storage is read once, when the component mounts; later changes come through the setters below.
  const [done, setDone] = useState(() => readSetupDone(outletId));
  const [isWebKnown, setWebKnown] = useState(() => getStringSync(RENTAL_WEB_NOTICE_KEY) === '1');
  const [isResuming, setResuming] = useState(false);
  const mayManage = useCan('rental.config.manage');
  // Every mode but `deny` shows the button, also one that isn't a plain yes.
  const mayGoOn = useCapMode('rental.session.pause') !== 'deny';
  // Without a connection, the board says so itself.
  const isOnline = useOnlineStatus() === 'online';
  // The hooks all stand above this line, since React needs them to run in the same order on every
  // render, whichever notice returns.
  if (staleSince !== null && isOnline) {
    const time = fmtWall(staleSince * 1000, utcOffsetMin, locale);
    return <NoticeRow gold text={t('rental.notice.stripTpl', { time })} />;
  }
  // `flatMap` drops the tiles that aren't paused and leaves a list of sessions without gaps.
  const paused = props.tiles.flatMap(({ state, session }) => (state === 'dijeda' && session ? session : []));
  const together = pauseBanner(paused);
  // The sheet gets both lists: `paused` has everybody who is paused, `sessions` those whom the
  // banner counts as paused together. Which of them go on is chosen there.
  if (together) {
    const { reason, sessions, since } = together;
    const time = fmtWall(since * 1000, utcOffsetMin, locale);
    const text = t('rental.notice.pausedTpl', { n: sessions.length, time });
    return (
      <NoticeRow gold text={reason ? `${reason}: ${text}` : text}>
        {mayGoOn && (
          <GhostButton testID="board-resume-all" onPress={() => setResuming(true)}>
            {t('rental.notice.goOn')}
          </GhostButton>
        )}
        {isResuming && (
          <ResumeAllSheet
            outletId={outletId}
            paused={paused}
            together={sessions}
            onResume={(wanted) => props.actions.resume(...wanted)}
            onClose={() => setResuming(false)}
          />
        )}
      </NoticeRow>
    );
  }
  // Stays until somebody dismisses it, even when nothing is left to do later.
  if (done && !done.dismissed) {
    // It may be settled by now, on whichever device.
    const pajak = done.pajak && mayManage && rentalPajakNeedsAction(rentalPajakStatus(config, outletId));
    // The tax item is offered only to those who may manage the config. The alarm test is looked up
    // for this device; one that isn't paired is looked up under an empty id.
    const later = laterItems({ pajak }, readAlarmTested(getPairedDeviceId() ?? '') !== null);
    const text = [
      t('rental.notice.readyTpl', { n: done.units, kind: done.kind }),
      ...later.map((item) => t(`rental.notice.later.${item}`)),
    ].join(' ');
    // Writes first and then reads back, so that the state shows what storage now says.
    const dismiss = () => {
      dismissSetupDone(outletId);
      setDone(readSetupDone(outletId));
    };
    return (
      <NoticeRow text={text}>
        {later.length > 0 && mayManage && (
          <GhostButton onPress={() => requestSettingsPanel('rental')}>{t('rental.notice.see')}</GhostButton>
        )}
        <GhostButton onPress={dismiss}>{t('rental.notice.ok')}</GhostButton>
      </NoticeRow>
    );
  }
  // An outlet that isn't in the config has no setting, which doesn't count as `off`.
  const sound = config.outlets.find(({ id }) => id === outletId)?.settings['alarm_sound'];
  // The hint concerns browsers alone, and nobody who has turned the alarm sound off needs it.
  if (Platform.OS !== 'web' || isWebKnown || sound === 'off') return null;
  return (
    <NoticeRow text={t('rental.notice.web')}>
      <GhostButton
        testID="web-notice-ok"
        onPress={() => {
          // Storage keeps the hint away the next time, the state hides it now.
          setStringSync(RENTAL_WEB_NOTICE_KEY, '1');
          setWebKnown(true);
        }}
      >
        {t('rental.notice.ok')}
      </GhostButton>
    </NoticeRow>
  );
}
