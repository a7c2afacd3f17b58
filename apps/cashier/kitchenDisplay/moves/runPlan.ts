import { apiErrorCode, errorMessage, errorStatus, isNotFromApi } from '../../api/http/errors';
import type { MovePlan, MoveStep } from './plans';

export interface ChainResult {
  outcome: 'ok' | 'conflict' | 'failed' | 'network';
  code: string | null;
  /** The step that didn't get through. */
  at: number;
}

/** All lines at once would keep the board's own question waiting behind hundreds of requests. */
const AT_ONCE = 6;

export function classifyError(error: unknown): Pick<ChainResult, 'outcome' | 'code'> {
  const code = apiErrorCode(error);
  const status = errorStatus(error);
  if (isNotFromApi(error)) return { outcome: 'network', code: null };
  if (code === 'invalid_kitchen_transition' || status === 409) return { outcome: 'conflict', code };
  if (status !== null) return { outcome: 'failed', code };
  const isUnpaired = errorMessage(error).endsWith('kitchen_unpaired');
  return { outcome: isUnpaired ? 'failed' : 'network', code: null };
}

/** The steps of a line one after the other, several lines at a time. */
export async function runChains(
  chains: MovePlan['chains'],
  send: (step: MoveStep) => Promise<void>,
): Promise<ChainResult[]> {
  const results: ChainResult[] = [];
  const waiting = [...chains.entries()];
  const runOne = async (steps: MoveStep[]): Promise<ChainResult> => {
    for (const [at, step] of steps.entries()) {
      try {
        await send(step);
      } catch (error) {
        return { ...classifyError(error), at };
      }
    }
    return { outcome: 'ok', code: null, at: steps.length };
  };
  const worker = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) results[next[0]] = await runOne(next[1]);
  };
  await Promise.all(Array.from({ length: Math.min(AT_ONCE, chains.length) }, worker));
  return results;
}
