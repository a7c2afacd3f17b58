/*
 * Fills EditorQuestion with the texts for discarding: yes lets the changes go, while no, or
 * closing the sheet, answers false and keeps them.
 */
import { useT } from '../../i18n/I18nProvider';
import { EditorQuestion } from './EditorQuestion';

/** Asked before typed changes are lost. */
export function DiscardQuestion(props: { open: boolean; onAnswer: (mayGo: boolean) => void }) {
  const t = useT();
  return (
    <EditorQuestion
      {...props}
      title={t('catalogItemEditor.discard.title')}
      body={t('catalogItemEditor.discard.hint')}
      yes={t('catalogItemEditor.discard.discard')}
      no={t('catalogItemEditor.discard.keep')}
      tone="danger"
    />
  );
}
