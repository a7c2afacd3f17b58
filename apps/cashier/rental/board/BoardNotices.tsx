import type { RentalConfig } from '@meradin/domain/rental/config';
import { useState } from 'react';
import { Platform } from 'react-native';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { RENTAL_WEB_NOTICE_KEY } from '../../api/storage/keys';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { readAlarmTested } from '../alarm/alarmTested';
import { useRentalView } from '../session/useRentalBoard';
import { dismissSetupDone, laterItems, readSetupDone } from '../setup/setupDone';
import type { UnitController } from '../unit/useUnitController';
import { NoticeRow } from './NoticeRow';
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
  const locale = langToLocale(useCurrentLang());
  const { outletId, config, utcOffsetMin } = props;
  const { staleSince } = useRentalView(outletId);
  const [done, setDone] = useState(() => readSetupDone(outletId));
  const [isWebKnown, setWebKnown] = useState(() => getStringSync(RENTAL_WEB_NOTICE_KEY) === '1');
  // Without a connection, the board says so itself.
  const isOnline = useOnlineStatus() === 'online';
  if (staleSince !== null && isOnline) {
    const time = fmtWall(staleSince * 1000, utcOffsetMin, locale);
    return <NoticeRow gold text={t('rental.notice.stripTpl', { time })} />;
  }
  // After a power cut, one press for all.
  const paused = props.tiles.flatMap(({ state, session }) => (state === 'dijeda' && session ? session : []));
  if (paused.length > 1) {
    const pauses = paused.flatMap(
      ({ record }) => record.events.findLast(({ type }) => type === 'paused') ?? [],
    );
    const time = fmtWall(Math.min(...pauses.map(({ at }) => at)) * 1000, utcOffsetMin, locale);
    return (
      <NoticeRow gold text={t('rental.notice.pausedTpl', { n: paused.length, time })}>
        <GhostButton testID="board-resume-all" onPress={() => props.actions.resume(...paused)}>
          {t('rental.notice.resumeAll')}
        </GhostButton>
      </NoticeRow>
    );
  }
  if (done && !done.dismissed) {
    const later = laterItems(done, readAlarmTested(getPairedDeviceId() ?? '') !== null);
    const text = [
      t('rental.notice.readyTpl', { n: done.units, kind: done.kind }),
      ...later.map((item) => t(`rental.notice.later.${item}`)),
    ].join(' ');
    const dismiss = () => {
      dismissSetupDone(outletId);
      setDone(readSetupDone(outletId));
    };
    return (
      <NoticeRow text={text}>
        {later.length > 0 && (
          <GhostButton onPress={() => requestSettingsPanel('rental')}>{t('rental.notice.see')}</GhostButton>
        )}
        <GhostButton onPress={dismiss}>{t('rental.notice.ok')}</GhostButton>
      </NoticeRow>
    );
  }
  const sound = config.outlets.find(({ id }) => id === outletId)?.settings['alarm_sound'];
  if (Platform.OS !== 'web' || isWebKnown || sound === 'off') return null;
  return (
    <NoticeRow text={t('rental.notice.web')}>
      <GhostButton
        testID="web-notice-ok"
        onPress={() => {
          setStringSync(RENTAL_WEB_NOTICE_KEY, '1');
          setWebKnown(true);
        }}
      >
        {t('rental.notice.ok')}
      </GhostButton>
    </NoticeRow>
  );
}
