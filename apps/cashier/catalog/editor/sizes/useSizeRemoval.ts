import { archiveVariant, unarchiveVariant } from '../../../api/catalog/itemWrites';
import { translateApiError } from '../../../api/http/translateApiError';
import { useAttempt } from '../../../kit/load/useAttempt';
import { useToast } from '../../../kit/toast/useToast';
import { UNDO_SEC } from '../../menu/itemRemoval';
import { itemWritten } from '../../visibilitySignal';
import { useEditorText } from '../useEditorText';

/** Stops selling a size, and sells it again. */
export function useSizeRemoval() {
  const t = useEditorText();
  const toast = useToast();
  const { busy, attempt } = useAttempt();

  const restore = (id: string) =>
    attempt(async () => {
      try {
        await unarchiveVariant(id);
        itemWritten();
      } catch (error) {
        const text = translateApiError(error, t, 'catalogItemEditor.variants.unarchiveFailed');
        toast.show(text, { tone: 'warn', wrap: true });
      }
    });

  const remove = (id: string, name: string) =>
    attempt(async () => {
      try {
        await archiveVariant(id);
      } catch (error) {
        const text = translateApiError(error, t, 'catalogItemEditor.variants.archiveFailed');
        toast.show(text, { tone: 'warn', wrap: true });
        return;
      }
      itemWritten();
      toast.show(t('itemRemoval.sizeToastTpl', { name }), {
        tone: 'success',
        countdownSec: UNDO_SEC,
        action: { label: t('itemRemoval.undo'), onPress: () => void restore(id) },
      });
    });
  return { busy, remove, restore };
}
