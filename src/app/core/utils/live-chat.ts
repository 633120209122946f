import { deployment } from '../environment';

/** What the chat service's script puts into the page. */
interface ChatWidget {
  init(options: { token: string; host: string }): void;
  open(): void;
}
const page = globalThis as { supportChat?: ChatWidget };
const MARKER = 'support-chat-widget';

/** Opens the support service's chat; nothing happens where none is set up or its script can't be loaded. */
export function openLiveChat(): void {
  const { chat } = deployment;
  // Asked for before: either the chat is there, or its script is still loading and will open it.
  if (document.querySelector(`script.${MARKER}`)) return page.supportChat?.open();
  if (!chat?.scriptUrl.startsWith('https://')) return;

  const script = document.createElement('script');
  script.className = MARKER;
  script.async = true;
  script.src = chat.scriptUrl;
  script.onerror = () => script.remove();
  script.onload = () =>
    setTimeout(() => {
      page.supportChat?.init({ token: chat.token, host: chat.host });
      page.supportChat?.open();
    });
  document.head.prepend(script);
}
