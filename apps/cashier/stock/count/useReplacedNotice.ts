import { useT } from '../../i18n/I18nProvider';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { countDesk, enterFigure, foundOf } from './countDesk';
import { type Counted, type CountLine, countedBefore, countedSizes, plus } from './countLines';
import { countText } from './countTexts';

/**
 * Whoever scans on saves what they have typed in the place of what was counted before, maybe on another shelf: says so,
 * and has both after one press.
 */
export function useReplacedNotice(
  lines: ReadonlyMap<string, CountLine>,
  counted: ReadonlyMap<string, Counted>,
) {
  const t = useT();
  const toast = useToast();
  return (save: () => void) => {
    const { typing } = countDesk.get();
    const found = typing && foundOf(typing);
    const line = found && found !== 'weigh' && lines.get(typing.variantId);
    const before = line && countedBefore(typing, counted.get(line.key));
    save();
    const now = before && countedSizes(countDesk.get()).get(line.key);
    if (!now) return;
    const [from, to] = [countText(t, line, before), countText(t, line, now)];
    toast.show(t('count.replacedTpl', { name: line.name, from, to }), {
      ms: UNDO_MS,
      wrap: true,
      action: {
        label: t('count.addTpl', { quantity: countText(t, line, plus(now, before)) }),
        onPress: () => enterFigure(line.key, before.quantity, 'add', asFound(before)),
      },
    });
  };
}

/** Of what is weighed and counted in pieces, only what somebody has found out. */
const asFound = ({ quantity, pieces, estimated = null }: Counted) =>
  pieces === undefined
    ? undefined
    : { quantity, pieces, estimated, isWeighed: estimated !== 'weight', isCounted: estimated !== 'pieces' };
