const exec = require('cordova/exec');

const service = 'TorvekVault';

module.exports = {
  /** Answers the text that is kept under the name; null when there is none, or none that can still be read. */
  read: (name, answer, fail) => exec(answer, fail, service, 'read', [name]),
  write: (name, text, answer, fail) => exec(answer, fail, service, 'write', [name, text]),
};
