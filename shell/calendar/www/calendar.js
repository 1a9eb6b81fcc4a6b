const exec = require('cordova/exec');

const service = 'TorvekCalendar';

module.exports = {
  /** Answers the calendars in which the person may write: id, name, type and account of each. */
  list: (answer, fail) => exec(answer, fail, service, 'list', []),
  /** Answers the id of the new event. Start and end are milliseconds since 1970. */
  createEvent: (event, answer, fail) => exec(answer, fail, service, 'createEvent', [event]),
};
