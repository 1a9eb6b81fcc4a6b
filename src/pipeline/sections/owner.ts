import { fastFind } from '../../components/lookups';
import { Employee, Employees } from '../../data/common/fast-find';
import { define } from '../../foundation/component';

/** Some servers write an employee's name for this purpose. */
class Person extends Employee {
  get NAME(): string {
    return (this.get('display0') as string | undefined) || this.EMP_DISPLAY_NAME;
  }
}

class People extends Employees {
  constructor(given: object = {}) {
    super({ ...given, model: Person } as never);
  }
}

/** An employee by name. */
export class Owner extends define(fastFind.Employee, {
  type: 'project_tracking_owner',
  settings: { valueField: 'NAME' },
}) {
  static source = People;
}
