import { SETUP_STEPS } from '../../session/signin/setup/useSetupSteps';
import { QUESTIONS, type Question } from './answers';
import type { SetupNow } from './useSetupAnswers';

type Step = (typeof SETUP_STEPS)[number];

const STEP_OF: Record<Question, Step> = {
  profile: 'profile',
  type: 'type',
  sport: 'type',
  channels: 'sell',
  pay: 'sell',
  hours: 'sell',
  tax: 'sell',
  menu: 'menu',
  team: 'team',
};
/** What the server calls a step that somebody has seen. */
export const STAMPS: Partial<Record<Step, string>> = {
  profile: 'tablet_profil_usaha',
  type: 'tablet_jenis_usaha',
  sell: 'tablet_operasional',
  menu: 'tablet_pilih_menu',
  team: 'tablet_tim_printer',
};

export interface SetupPage {
  step: Step;
  /** From 1, as the sign-up counts them. */
  number: number;
  questions: readonly Question[];
}

/**
 * A tablet asks at once how a place sells, a phone one question after another. Only places that serve at tables have
 * tables, and whoever rents by the hour says when it is open together with the prices of those hours.
 */
export function setupPages(isPhone: boolean, { type, isTypeKnown, group }: SetupNow): SetupPage[] {
  const needless: Partial<Record<Question, boolean>> = {
    type: isTypeKnown,
    sport: type !== 'lapangan',
    channels: group !== 'fnb',
    pay: group !== 'fnb',
    hours: group === 'hiburan',
  };
  const asked = QUESTIONS.filter((question) => !needless[question]);
  const pages: SetupPage[] = [];
  for (const question of asked) {
    const step = STEP_OF[question];
    const last = pages.at(-1);
    const isAlone = isPhone && step === 'sell';
    if (last?.step === step && !isAlone) last.questions = [...last.questions, question];
    else pages.push({ step, number: SETUP_STEPS.indexOf(step) + 1, questions: [question] });
  }
  return pages;
}

/** The page that asks it; after another kind of business was chosen it may be gone, and the next one counts. */
export function pageOf(pages: readonly SetupPage[], at: Question): number {
  const place = QUESTIONS.indexOf(at);
  const found = pages.findIndex(({ questions }) =>
    questions.some((question) => QUESTIONS.indexOf(question) >= place),
  );
  return Math.max(0, found);
}
