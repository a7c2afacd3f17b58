/** Money has to go back: nobody may miss it. */
export const MONEY_BACK = { tone: 'danger', ms: 30_000, wrap: true, kind: 'mustAct' } as const;
