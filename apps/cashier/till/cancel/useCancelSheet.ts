import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import { getLineCancelSettings, roleForSession } from '../../session/permissions/can';
import { getStaffSession } from '../../session/staffSession';
import { openSheet } from '../sheets';
import { cancelFacts, decideCancel, lockedLineToastKey } from './cancelRules';

/** Asks for what it takes to cancel a line that was sent, or says why it stays. */
export function useCancelSheet(): (line: CartLine) => void {
  const t = useT();
  const toast = useToast();
  return (line) => {
    const facts = cancelFacts(line, getCart().order, getTillOutlet()?.uses_kds === true);
    const decision = decideCancel(facts, roleForSession(getStaffSession()), getLineCancelSettings());
    if (decision.kind !== 'locked') openSheet({ kind: 'cancelLine', line, decision });
    else toast.show(t(lockedLineToastKey(decision), { name: line.name }), { tone: 'warn' });
  };
}
