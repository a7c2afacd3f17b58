import { translateApiError } from '../../api/http/translateApiError';
import { useAttempt } from '../../kit/load/useAttempt';
import { useEditorText } from './useEditorText';

/** As `useAttempt`, for what is saved of an item: in the words of the business. */
export function useSaveAttempt(about: { inToast?: true } = {}) {
  const t = useEditorText();
  const textOf = (failure: unknown) => translateApiError(failure, t, 'catalogItemEditor.errors.saveFailed');
  return useAttempt({ ...about, textOf });
}
