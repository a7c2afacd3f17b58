import type { OutletZone } from '@meradin/domain/outlet/timeZone';
import { gotNoAnswer } from '../../api/http/errors';
import { deleteSync, getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { createStore, useStore } from '../../platform/createStore';
import { clearSetupEnded, isFirstSetup, owedSetupEnd } from '../../shell/onboardingMarks';
import type { TaxAnswer } from '../tax/taxAnswers';

/** One group of questions, in the order in which they are asked. */
export const QUESTIONS = [
  'profile',
  'type',
  'sport',
  'channels',
  'pay',
  'hours',
  'tax',
  'menu',
  'team',
] as const;
export type Question = (typeof QUESTIONS)[number];

/** What the owner has said and the server may not know yet. */
export interface SetupAnswers {
  profile?: { business: string; address: string; npwp: string };
  type?: string;
  /** What is played on its courts; "" for none. */
  sport?: string;
  channels?: { dinein: boolean; takeaway: boolean };
  /**
   * The ids are made with the answer: sent again, it makes no second table. Those of earlier answers follow, so that
   * what they made too many can go.
   */
  tables?: { count: number; ids: readonly string[] };
  payMode?: 'pay_first' | 'order_first';
  /** In percent, such as "5.00". */
  service?: string;
  /** Both empty: open all day. */
  hours?: { opens_at: string; closes_at: string };
  zone?: OutletZone;
  /** `keepsItems`: null until the owner has said whether what has its price already follows. */
  tax?: { answer: TaxAnswer; keepsItems: boolean | null };
}
export type AnswerName = keyof SetupAnswers;

export interface SetupProgress {
  /** Whose setup it is. */
  who: string;
  at: Question;
  answers: SetupAnswers;
  /** Answers that the server doesn't have yet, the first one first. */
  owed: readonly AnswerName[];
}

const KEY = 'meradin.cashier.onboarding.wizardResume.v1';

const progress = createStore<SetupProgress | null>(null);
export const useSetupProgress = () => useStore(progress);

function keep(next: SetupProgress): void {
  progress.set(next);
  try {
    setStringSync(KEY, JSON.stringify(next));
  } catch (error) {
    console.warn('onboarding: the answers last until the till ends', error);
  }
}

/** Where this person has stopped, on this device; else the beginning. What was saved may be otherwise by now. */
export function resumeSetup(who: string): SetupProgress {
  const now = progress.get() ?? stored();
  const mine = now?.who === who ? withOwed(now) : { who, at: QUESTIONS[0], answers: {}, owed: [] };
  keep(mine);
  return mine;
}

/** Whether a setup that this person ended without a connection still has to send its answers after a new start. */
export function bringPromised(who: string): boolean {
  if (progress.get() || !owedSetupEnd()) return false;
  const promised = stored();
  if (promised && promised.who !== who) {
    // Whoever works here now may have another business, whose setup hasn't ended.
    clearSetupEnded();
    return false;
  }
  progress.set(promised);
  return promised !== null;
}

const withOwed = (now: SetupProgress): SetupProgress => ({
  ...now,
  answers: Object.fromEntries(now.owed.map((name) => [name, now.answers[name]])),
});

/** The business has become another kind: only what stands on its receipts is still right. */
export function forgetKind(): void {
  if (!progress.get()) deleteSync(KEY);
  change(({ answers: { profile }, owed, ...now }) => ({
    ...now,
    answers: { ...(profile && { profile }) },
    owed: owed.filter((name) => name === 'profile'),
  }));
}

/** Only while the first setup lasts, and until the server knows of an end: later, somebody may have said otherwise. */
function stored(): SetupProgress | null {
  if (!isFirstSetup() && !owedSetupEnd()) return null;
  try {
    const kept = JSON.parse(getStringSync(KEY) ?? 'null');
    return kept && QUESTIONS.includes(kept.at) && Array.isArray(kept.owed) && kept.answers ? kept : null;
  } catch {
    return null;
  }
}

export function forgetSetup(): void {
  progress.set(null);
  answersWait.set(false);
  deleteSync(KEY);
}

/** What was only tapped when the till was locked: somebody may say otherwise before the setup is opened again. */
export function forgetTapped(): void {
  const isPromised = owedSetupEnd() || savingAnswers.get() || answersWait.get();
  if (!isFirstSetup() && !isPromised) forgetSetup();
}

export const goToQuestion = (at: Question) => change((now) => ({ ...now, at }));

/** The answer counts here at once, and is sent when its question is left. Half an answer is only shown. */
export const answer = <Name extends AnswerName>(
  name: Name,
  value: NonNullable<SetupAnswers[Name]>,
  { isWhole = true } = {},
) =>
  change((now) => ({
    ...now,
    answers: { ...now.answers, [name]: value },
    owed: [...now.owed.filter((each) => each !== name), ...(isWhole ? [name] : [])],
  }));

function change(edit: (now: SetupProgress) => SetupProgress): void {
  const now = progress.get();
  if (now) keep(edit(now));
}

export type SaveAnswer = <Name extends AnswerName>(
  name: Name,
  value: NonNullable<SetupAnswers[Name]>,
) => Promise<void>;

/** What the server would not take, and why; it has to be answered anew. */
export interface RefusedAnswer {
  name: AnswerName;
  error: unknown;
}

export const refusedAnswer = createStore<RefusedAnswer | null>(null);
export const savingAnswers = createStore(false);
/** The last try got no answer; the next one comes by itself. */
export const answersWait = createStore(false);

let last: Promise<unknown> = Promise.resolve();

/** One after another, however often it is called. True when nothing is left to save. */
export function saveAnswers(save: SaveAnswer): Promise<boolean> {
  const run = last.then(() => saveOwed(save));
  last = run.catch(() => undefined);
  return run;
}

async function saveOwed(save: SaveAnswer): Promise<boolean> {
  refusedAnswer.set(null);
  savingAnswers.set(true);
  try {
    for (const name of progress.get()?.owed ?? []) {
      const value = progress.get()?.answers[name];
      if (value === undefined) continue;
      try {
        await save(name, value);
      } catch (error) {
        // Without a connection the others can't be saved either.
        if (gotNoAnswer(error)) {
          answersWait.set(true);
          return false;
        }
        refusedAnswer.set({ name, error });
        continue;
      }
      // Answered otherwise meanwhile: that has to be saved, too.
      change((now) =>
        now.answers[name] === value ? { ...now, owed: now.owed.filter((each) => each !== name) } : now,
      );
    }
  } finally {
    savingAnswers.set(false);
  }
  answersWait.set(false);
  return (progress.get()?.owed.length ?? 0) === 0;
}
