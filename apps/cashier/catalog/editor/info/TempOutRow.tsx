import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { useToast } from '../../../kit/toast/useToast';
import { submitTempOut } from '../../submitTempOut';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';

/** Written at once, since the next guest is waiting: no other change has to be saved for it. */
export function TempOutRow() {
  const t = useEditorText();
  const toast = useToast();
  const { item } = useOpenItem();
  const { busy, attempt } = useAttempt({ failedKey: 'tempOut.failed', inToast: true });
  if (!item?.is_sellable) return null;
  const isOut = isTempOutActive(item.temp_out_until);
  const change = (out: boolean) =>
    attempt(async () => {
      const { queued } = await submitTempOut(out ? 'mark' : 'restore', item.id);
      if (queued) toast.show(t('tempOut.pendingToast'), { tone: 'info', wrap: true });
    });
  return (
    <ToggleRow
      label={t('tempOut.row.label')}
      desc={t(isOut ? 'tempOut.row.outHint' : 'tempOut.row.availableHintRow')}
      descTone={isOut ? 'gold' : undefined}
      value={isOut}
      disabled={busy}
      onChange={change}
      testID="temp-out"
    />
  );
}
