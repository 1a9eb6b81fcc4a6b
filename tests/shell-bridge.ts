/** What the Java side of the shell's bridge answers, by service and action, in place of a device. */
type Answers = Record<string, (...args: any[]) => unknown>;

export interface ShellBridge {
  /** Each call that the plugins' own scripts have made: service and action, then the arguments. */
  readonly calls: readonly (readonly unknown[])[];
  /** What the shell tells by itself, such as `{ action: 'backbutton' }`. */
  tell(...message: unknown[]): void;
}

/** Runs in the page before its scripts do. */
export function playShell({ link, picture }: { link?: string; picture?: string }) {
  const calls: unknown[][] = [];
  let secret = '';
  const answers: Answers = {
    'Device.getDeviceInfo': () => ({ platform: 'Android', version: '14', manufacturer: 'M', model: 'T' }),
    'NetworkStatus.getConnectionInfo': () => 'wifi',
    'File.requestAllPaths': () => ({ dataDirectory: 'file:///data/files/' }),
    'SQLitePlugin.open': () => 'open',
    'SQLitePlugin.close': () => 'closed',
    'SQLitePlugin.delete': () => 'OK',
    'SQLitePlugin.backgroundExecuteSqlBatch': ({ executes }: { executes: unknown[] }) =>
      executes.map(() => ({ type: 'success', result: { rows: [], rowsAffected: 0 } })),
    'TorvekVault.read': () => null,
    'TorvekVault.write': () => 'OK',
    'Fingerprint.isAvailable': () => 'biometric',
    'Fingerprint.registerBiometricSecret': (request: { secret: string }) => (secret = request.secret),
    'Fingerprint.loadBiometricSecret': () => secret,
    ...(link && { 'LaunchMyApp.checkIntent': () => link }),
  };
  let listener = '';
  const answer = (id: string, ...values: unknown[]) =>
    void setTimeout(() => (globalThis as any).cordova.callbackFromNative(id, true, 1, values, true));
  const tell = (...message: unknown[]) => answer(listener, ...message);
  const exec = (_key: number, service: string, action: string, id: string, text: string) => {
    const name = `${service}.${action}`;
    const args = JSON.parse(text) as unknown[];
    calls.push([name, ...args]);
    if (name === 'CoreAndroid.messageChannel') {
      listener = id;
      const pendingResult = { pluginServiceName: 'Camera', pluginStatus: 'OK' };
      if (picture) tell({ action: 'resume', pendingResult }, picture);
    }
    if (answers[name]) answer(id, answers[name](...args));
    return '';
  };
  Object.assign(globalThis, {
    shellBridge: { calls, tell },
    _cordovaNative: { exec, setNativeToJsBridgeMode() {}, retrieveJsMessages: () => '' },
    prompt: () => '1',
  });
}
