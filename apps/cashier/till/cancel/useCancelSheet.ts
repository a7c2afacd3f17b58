/*
 * Decides, when a sent line is to be cancelled, whether a sheet opens or a toast explains the
 * lock. The facts about the line and its parts go through `cancelFacts` into `decideCancel`, and
 * the sheet receives that decision along with the line. Cart, session and settings are read at the
 * call, not at render, so the answer fits the till as it stands then.
 */
import { CAP_LINE_CANCEL_PREPARED } from '@meradin/domain/access/permissions';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import { getLineCancelSettings, roleForSession, sessionCan } from '../../session/permissions/can';
import { getStaffSession } from '../../session/staffSession';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { openSheet } from '../sheets';
import { cancelFacts, decideCancel, lockedLineToastKey } from './cancelRules';

/** Asks for what it takes to cancel a line that was sent, or says why it stays. */
export function useCancelSheet(): (line: CartLine) => void {
  const t = useT();
  const toast = useToast();
  const isPhone = useIsPhone();
  return (line) => {
    // The whole order goes in because a part that has begun locks its package. Without an outlet
    // the till counts as having no kitchen display.
    const facts = cancelFacts(line, getCart().order, getTillOutlet()?.uses_kds === true);
    const session = getStaffSession();
    const decision = decideCancel(facts, roleForSession(session), getLineCancelSettings(), isPhone);
    if (decision.kind !== 'locked') openSheet({ kind: 'cancelLine', line, decision });
    // Nobody has decided it yet, and who may do so would look for another way in vain.
    else if (decision.why === 'kitchen' && sessionCan(session, 'settings.permissions.manage')) {
      // One key serves twice: translated it names the right in the toast, and as it is it tells
      // the settings panel what to open.
      const right = `perm.cap.${CAP_LINE_CANCEL_PREPARED}`;
      toast.show(t('toast.kitchenLockTpl', { name: line.name, right: t(right) }), {
        tone: 'warn',
        wrap: true,
        ms: 10_000,
        action: { label: t('toast.kitchenLockDecide'), onPress: () => requestSettingsPanel('users', right) },
      });
    } else toast.show(t(lockedLineToastKey(decision), { name: line.name }), { tone: 'warn' });
  };
}
