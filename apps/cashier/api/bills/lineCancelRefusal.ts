import type { LineCancelStep } from '@meradin/wire/bills/orderItems';
import type { ApiErrorBody } from '../http/apiError';

export interface RefusedCancel {
  code: string;
  /** What it would take. */
  nextStep: LineCancelStep;
}

/** Null for every failure that says nothing about the cancel itself. */
export function lineCancelRefusalOf(error: unknown): RefusedCancel | null {
  const { error: code, next_step } = (error as { body?: ApiErrorBody }).body ?? {};
  return code && next_step ? { code, nextStep: next_step as LineCancelStep } : null;
}
