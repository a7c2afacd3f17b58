import { useT } from '../../i18n/I18nProvider';
import { EditorQuestion } from './EditorQuestion';
import { answerLeave, useWaitingLeave } from './leaveEditor';

/** Asked before typed changes are lost. */
export function DiscardQuestion() {
  const t = useT();
  return (
    <EditorQuestion
      open={useWaitingLeave() !== null}
      title={t('catalogItemEditor.discard.title')}
      body={t('catalogItemEditor.discard.hint')}
      yes={t('catalogItemEditor.discard.discard')}
      no={t('catalogItemEditor.discard.keep')}
      tone="danger"
      onAnswer={answerLeave}
    />
  );
}
