import { clockNow } from '../api/http/serverClock';
import type { Translate } from '../i18n/translate';
import { dayTime } from '../kit/format/days';
import { readPhone } from '../session/signin/readPhone';
import type { TeamGroup } from './groupTeam';
import type { TeamPerson } from './teamView';

const DAY_MS = 86_400_000;

export function statusText({ status }: TeamPerson, t: Translate, locale: string, now = clockNow()): string {
  switch (status.kind) {
    case 'last':
      return t('team.status.lastTpl', { when: dayTime(status.at, locale) });
    case 'invited': {
      const days = Math.floor((now - Date.parse(status.at)) / DAY_MS);
      return days > 0 ? t('team.status.invitedTpl', { n: days }) : t('team.status.invitedToday');
    }
    default:
      return t(`team.status.${status.kind}`);
  }
}

export const contactText = ({ phoneE164, email }: TeamPerson): string =>
  phoneE164 ? (readPhone(phoneE164)?.pretty ?? phoneE164) : email;

export function groupTitle(
  { kind, outletIds }: TeamGroup,
  outlets: readonly { id: string; name: string }[],
  t: Translate,
): string {
  if (kind === 'all') return t('team.group.allTpl', { count: outletIds.length });
  if (kind !== 'outlets') return t(`team.group.${kind}`);
  return outletIds.map((id) => outlets.find((outlet) => outlet.id === id)?.name).join(' + ');
}
