import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { teamError } from '../../team/teamError';
import { refusedAnswer, saveAnswers } from './answers';
import { endSetup } from './endSetup';
import { saveAnswer } from './saveAnswer';
import { forgetTeam, saveTeam } from './team';

/** Leaves the setup for the till, with what has been answered so far. */
export function useSellNow(outletId: string): () => void {
  const t = useT();
  const toast = useToast();
  return () => {
    // What goes wrong from here on is said where the setup is gone already.
    const complain = (text: string) => toast.show(text, { tone: 'danger' });
    void saveAnswers(saveAnswer).then(() => {
      const left = refusedAnswer.get();
      if (left) complain(translateApiError(left.error, t));
    });
    void saveTeam(outletId).then(forgetTeam, (failure) =>
      complain(t('setup.team.notSavedTpl', { reason: teamError(failure, t) })),
    );
    void endSetup('exited');
  };
}
