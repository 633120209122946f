import { SyncingStatus } from '../core/enums';

/** What the header shows of the connection to the cloud service. Each state has a shape of its own beside its colour. */
interface ConnectionKey {
  name: string;
  icon: string;
  color: string;
}

export const ONLINE: ConnectionKey = {
  name: 'Ligação à Internet: ON',
  icon: 'wifi-outline',
  color: 'success',
};
export const OFFLINE: ConnectionKey = {
  name: 'Ligação à Internet: OFF',
  icon: 'cloud-offline-outline',
  color: 'danger',
};

const failed: ConnectionKey = { name: 'Sincronização: Com Erros', icon: 'warning-outline', color: 'danger' };
export const SYNC_KEYS: Readonly<Record<SyncingStatus, ConnectionKey>> = {
  [SyncingStatus.running]: {
    name: 'Sincronização: Concluída',
    icon: 'cloud-done-outline',
    color: 'success',
  },
  [SyncingStatus.stopped]: {
    name: 'Sincronização: Parada',
    icon: 'cloud-offline-outline',
    color: 'warning',
  },
  [SyncingStatus.pending]: {
    name: 'Sincronização: Pendente',
    icon: 'cloud-upload-outline',
    color: 'warning',
  },
  [SyncingStatus.has_warnings]: {
    name: 'Sincronização: Posto Principal não Responde',
    icon: 'warning-outline',
    color: 'warning',
  },
  [SyncingStatus.has_errors]: failed,
};
