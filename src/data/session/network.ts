import { device } from '../../device/device';
import { serverRoots } from '../request/server-roots';
import { sessionLink } from '../request/session-link';
import { send } from '../request/transport';

export interface Connection {
  /** In the platform's words. */
  readonly type: string;
  readonly isOnline: boolean;
}

export interface NetworkStatus {
  readonly connection: Connection;
  readonly isTorvekApiAvailable: boolean;
  readonly isSessionExpired: boolean;
}

/** Asks quickly and silently; an answer that takes longer counts as none. */
async function probe(operation: string): Promise<any> {
  const url = serverRoots.samRoot + operation;
  const { text } = await send({ url, method: 'POST', params: {}, timeout: 2000 });
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

export const network = {
  isOnline: () => device.network.isOnline,

  getConnection: (): Connection => ({ type: device.network.type, isOnline: device.network.isOnline }),

  isTorvekApiAvailable: async () => !!(await probe('authentication.isAvailable')),

  /** Without an answer the session counts as alive. */
  async isSessionExpired() {
    const reply = await probe('tqMobileLog.checkStatus');
    if (!reply) return false;
    if (!reply.success) return true;
    return !!reply.user && 'logged_in' in reply.user && !reply.user.logged_in;
  },

  async getNetworkStatus(): Promise<NetworkStatus> {
    const isSignedIn = sessionLink().person !== null;
    const connection = network.getConnection();
    const isTorvekApiAvailable = connection.isOnline && (await network.isTorvekApiAvailable());
    const isSessionExpired = isTorvekApiAvailable && isSignedIn && (await network.isSessionExpired());
    return { connection, isTorvekApiAvailable, isSessionExpired };
  },
};
