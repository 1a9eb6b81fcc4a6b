/** Tests use the templates' development form, which also finds wrong ones; it need not say so each time. */
Object.assign(globalThis, { litIssuedWarnings: new Set(['dev-mode']) });
