import type { Operations } from '../operation.ts';
import { accountOperations } from './accounts.ts';
import { session } from './session.ts';

export const operations: Operations = join(accountOperations, session);

function join(...areas: Operations[]): Operations {
  const all: Operations = Object.create(null);
  for (const [name, operation] of areas.flatMap((area) => Object.entries(area))) {
    if (all[name]) throw new Error(`Two operations are called ${name}`);
    all[name] = operation;
  }
  return all;
}
