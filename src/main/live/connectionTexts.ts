import type { LanguageCode } from '../../shared/languages.ts';
import type { ConnectErrorKind } from './connectErrors.ts';

/** Why the launcher isn't connected to the streamer's room. */
export type ConnectionProblem =
  | ConnectErrorKind
  /** TikTok finds no user with this name, or no stream of that user. */
  | 'not-found'
  /** The launcher has lost the connection, and couldn't restore it. */
  | 'gave-up'
  /** The streamer has typed no name. */
  | 'no-name'
  /** The client for TikTok LIVE could not be loaded. */
  | 'no-client';

type Texts = Record<ConnectionProblem, string>;

/**
 * The error messages. `{name}` is replaced by the TikTok name with its "@". They are translated here and not
 * in the pages, because games by other developers show them, too.
 */
const TEXTS: Record<LanguageCode, Texts> = {
  en: {
    'invalid-user': "{name} isn't a TikTok name. Check the spelling.",
    'not-found': "Can't find a stream of {name}. Check the spelling, and whether you're live on TikTok.",
    offline: "{name} isn't live on TikTok yet. Start your stream, then connect.",
    'rate-limit': 'Too many connections in a short time. Try again in a few minutes.',
    blocked: 'TikTok turned the connection down. Try again in a few minutes.',
    network: "Can't reach TikTok. Check your internet connection.",
    sign: "The connection to TikTok can't be prepared right now. Try again in a few minutes.",
    unknown: 'The connection to TikTok failed. Try again.',
    'gave-up': 'Lost the TikTok LIVE connection and could not reconnect. Press Reconnect to try again.',
    'no-name': 'Empty username',
    'no-client': "The connection to TikTok can't start. Restart Zanderloop, or install it again.",
  },
  de: {
    'invalid-user': '{name} ist kein TikTok-Name. Schau noch mal, ob du dich vertippt hast.',
    'not-found': 'Kein Stream von {name} gefunden. Stimmt der Name, und bist du auf TikTok live?',
    offline: '{name} ist auf TikTok noch nicht live. Starte deinen Stream und verbinde dich dann.',
    'rate-limit': 'Das waren viele Verbindungen auf einmal. Versuch es in ein paar Minuten noch einmal.',
    blocked: 'TikTok hat die Verbindung abgelehnt. Versuch es in ein paar Minuten noch einmal.',
    network: 'TikTok ist gerade nicht zu erreichen. Prüf dein Internet.',
    sign: 'Die Verbindung zu TikTok klappt gerade nicht. Versuch es in ein paar Minuten noch einmal.',
    unknown: 'Die Verbindung zu TikTok hat nicht geklappt. Versuch es noch einmal.',
    'gave-up': 'Die Verbindung zu TikTok LIVE ist weg und kam nicht wieder. Verbinde dich neu.',
    'no-name': 'Der TikTok-Name fehlt.',
    'no-client':
      'Die Verbindung zu TikTok startet nicht. Starte Zanderloop neu oder installiere es noch einmal.',
  },
  es: {
    'invalid-user': '{name} no es un nombre de TikTok. Revisa cómo está escrito.',
    'not-found':
      'No encontramos ningún directo de {name}. Revisa el nombre y que estés en directo en TikTok.',
    offline: '{name} aún no está en directo en TikTok. Empieza tu directo y conéctate después.',
    'rate-limit': 'Demasiadas conexiones en poco tiempo. Prueba de nuevo en unos minutos.',
    blocked: 'TikTok ha rechazado la conexión. Prueba de nuevo en unos minutos.',
    network: 'No se puede acceder a TikTok. Revisa tu conexión a internet.',
    sign: 'Ahora mismo no se puede conectar con TikTok. Prueba de nuevo en unos minutos.',
    unknown: 'La conexión con TikTok ha fallado. Prueba de nuevo.',
    'gave-up': 'Se perdió la conexión con TikTok LIVE y no se pudo recuperar. Conéctate de nuevo.',
    'no-name': 'Falta el nombre de TikTok.',
    'no-client': 'La conexión con TikTok no arranca. Reinicia Zanderloop o vuelve a instalarlo.',
  },
  fr: {
    'invalid-user': "{name} n'est pas un nom TikTok. Vérifie l'orthographe.",
    'not-found': "Aucun live de {name} trouvé. Vérifie l'orthographe et que tu es bien en live sur TikTok.",
    offline: "{name} n'est pas encore en live sur TikTok. Lance ton live, puis connecte-toi.",
    'rate-limit': 'Trop de connexions en peu de temps. Réessaie dans quelques minutes.',
    blocked: 'TikTok a refusé la connexion. Réessaie dans quelques minutes.',
    network: 'TikTok est injoignable. Vérifie ta connexion internet.',
    sign: 'Impossible de se connecter à TikTok pour le moment. Réessaie dans quelques minutes.',
    unknown: 'La connexion à TikTok a échoué. Réessaie.',
    'gave-up':
      "La connexion à TikTok LIVE a été perdue et n'a pas pu être rétablie. Connecte-toi de nouveau.",
    'no-name': 'Il manque le nom TikTok.',
    'no-client': 'La connexion à TikTok ne démarre pas. Redémarre Zanderloop ou réinstalle-le.',
  },
  it: {
    'invalid-user': '{name} non è un nome TikTok. Controlla come è scritto.',
    'not-found': 'Nessuna diretta di {name} trovata. Controlla il nome e di essere in diretta su TikTok.',
    offline: '{name} non è ancora in diretta su TikTok. Avvia la diretta, poi connettiti.',
    'rate-limit': 'Troppe connessioni in poco tempo. Riprova tra qualche minuto.',
    blocked: 'TikTok ha rifiutato la connessione. Riprova tra qualche minuto.',
    network: 'TikTok non è raggiungibile. Controlla la connessione a internet.',
    sign: 'Al momento non è possibile connettersi a TikTok. Riprova tra qualche minuto.',
    unknown: 'La connessione a TikTok non è riuscita. Riprova.',
    'gave-up':
      'La connessione a TikTok LIVE si è interrotta e non è stata ripristinata. Connettiti di nuovo.',
    'no-name': 'Manca il nome TikTok.',
    'no-client': 'La connessione a TikTok non si avvia. Riavvia Zanderloop o reinstallalo.',
  },
  pt: {
    'invalid-user': '{name} não é um nome do TikTok. Confira como está escrito.',
    'not-found': 'Nenhuma live de {name} encontrada. Confira o nome e se você está ao vivo no TikTok.',
    offline: '{name} ainda não está ao vivo no TikTok. Comece sua live e depois conecte.',
    'rate-limit': 'Conexões demais em pouco tempo. Tente de novo em alguns minutos.',
    blocked: 'O TikTok recusou a conexão. Tente de novo em alguns minutos.',
    network: 'Não foi possível acessar o TikTok. Confira sua conexão com a internet.',
    sign: 'Não dá para conectar ao TikTok agora. Tente de novo em alguns minutos.',
    unknown: 'A conexão com o TikTok falhou. Tente de novo.',
    'gave-up': 'A conexão com o TikTok LIVE caiu e não voltou. Conecte de novo.',
    'no-name': 'Falta o nome do TikTok.',
    'no-client': 'A conexão com o TikTok não inicia. Reinicie o Zanderloop ou instale-o de novo.',
  },
  ca: {
    'invalid-user': '{name} no és un nom de TikTok. Revisa com està escrit.',
    'not-found': 'No hem trobat cap directe de {name}. Revisa el nom i que estiguis en directe a TikTok.',
    offline: "{name} encara no és en directe a TikTok. Comença el directe i connecta't després.",
    'rate-limit': "Massa connexions en poc temps. Torna-ho a provar d'aquí a uns minuts.",
    blocked: "TikTok ha rebutjat la connexió. Torna-ho a provar d'aquí a uns minuts.",
    network: 'No es pot accedir a TikTok. Revisa la connexió a internet.',
    sign: "Ara mateix no es pot connectar amb TikTok. Torna-ho a provar d'aquí a uns minuts.",
    unknown: 'La connexió amb TikTok ha fallat. Torna-ho a provar.',
    'gave-up': "S'ha perdut la connexió amb TikTok LIVE i no s'ha pogut recuperar. Torna't a connectar.",
    'no-name': 'Falta el nom de TikTok.',
    'no-client': "La connexió amb TikTok no arrenca. Reinicia Zanderloop o torna'l a instal·lar.",
  },
  id: {
    'invalid-user': '{name} bukan username TikTok. Cek ejaannya.',
    'not-found': 'LIVE {name} tidak ditemukan. Cek ejaannya dan pastikan kamu lagi LIVE di TikTok.',
    offline: '{name} belum LIVE di TikTok. Mulai LIVE-mu dulu, lalu hubungkan.',
    'rate-limit': 'Terlalu banyak koneksi dalam waktu singkat. Coba lagi dalam beberapa menit.',
    blocked: 'TikTok menolak koneksi ini. Coba lagi dalam beberapa menit.',
    network: 'TikTok tidak bisa dijangkau. Cek koneksi internetmu.',
    sign: 'Saat ini belum bisa terhubung ke TikTok. Coba lagi dalam beberapa menit.',
    unknown: 'Koneksi ke TikTok gagal. Coba lagi.',
    'gave-up': 'Koneksi TikTok LIVE terputus dan tidak bisa dipulihkan. Hubungkan lagi.',
    'no-name': 'Username TikTok belum diisi.',
    'no-client': 'Koneksi ke TikTok tidak bisa dimulai. Mulai ulang Zanderloop atau pasang lagi.',
  },
  tr: {
    'invalid-user': '{name} bir TikTok kullanıcı adı değil. Yazımını kontrol et.',
    'not-found': "{name} için yayın bulunamadı. Yazımı ve TikTok'ta canlı yayında olduğunu kontrol et.",
    offline: "{name} henüz TikTok'ta canlı yayında değil. Yayınını başlat, sonra bağlan.",
    'rate-limit': 'Kısa sürede çok fazla bağlantı kuruldu. Birkaç dakika sonra tekrar dene.',
    blocked: 'TikTok bağlantıyı reddetti. Birkaç dakika sonra tekrar dene.',
    network: "TikTok'a ulaşılamıyor. İnternet bağlantını kontrol et.",
    sign: "Şu anda TikTok'a bağlanılamıyor. Birkaç dakika sonra tekrar dene.",
    unknown: 'TikTok bağlantısı kurulamadı. Tekrar dene.',
    'gave-up': 'TikTok LIVE bağlantısı koptu ve yeniden kurulamadı. Tekrar bağlan.',
    'no-name': 'TikTok kullanıcı adı eksik.',
    'no-client': "TikTok bağlantısı başlatılamıyor. Zanderloop'u yeniden başlat ya da tekrar kur.",
  },
  ru: {
    'invalid-user': 'Имени {name} в TikTok быть не может. Проверьте, как оно написано.',
    'not-found': 'Эфир {name} не нашёлся. Проверьте имя и то, что эфир в TikTok уже идёт.',
    offline: '{name} ещё не в эфире TikTok. Сначала выйдите в эфир, потом подключайтесь.',
    'rate-limit': 'Слишком много подключений подряд. Попробуйте снова через несколько минут.',
    blocked: 'TikTok не принимает подключение. Попробуйте снова через несколько минут.',
    network: 'TikTok не отвечает. Проверьте интернет.',
    sign: 'Сейчас не получается подключиться к TikTok. Попробуйте снова через несколько минут.',
    unknown: 'Не удалось подключиться к TikTok. Попробуйте ещё раз.',
    'gave-up': 'Связь с TikTok LIVE пропала и не вернулась. Подключитесь снова.',
    'no-name': 'Укажите своё имя в TikTok.',
    'no-client': 'Подключение к TikTok не запускается. Перезапустите Zanderloop или установите его заново.',
  },
  ja: {
    'invalid-user': '{name} は TikTok のユーザー名ではありません。つづりを確認してください。',
    'not-found': '{name} の配信が見つかりません。つづりと、TikTok で配信中かどうかを確認してください。',
    offline: '{name} はまだ TikTok で配信していません。配信を始めてから接続してください。',
    'rate-limit': '短い時間に接続が多すぎます。数分後にもう一度お試しください。',
    blocked: 'TikTok が接続を拒否しました。数分後にもう一度お試しください。',
    network: 'TikTok につながりません。インターネット接続を確認してください。',
    sign: '今は TikTok に接続できません。数分後にもう一度お試しください。',
    unknown: 'TikTok に接続できませんでした。もう一度お試しください。',
    'gave-up': 'TikTok LIVE との接続が切れ、再接続できませんでした。もう一度接続してください。',
    'no-name': 'TikTok のユーザー名が入力されていません。',
    'no-client':
      'TikTok への接続を開始できません。Zanderloop を再起動するか、もう一度インストールしてください。',
  },
  zh: {
    'invalid-user': '{name} 不是 TikTok 用户名，看看有没有打错。',
    'not-found': '找不到 {name} 的直播。看看名字有没有打错，再看看你是不是正在 TikTok 上直播。',
    offline: '{name} 还没在 TikTok 上开播。先开播，再连接。',
    'rate-limit': '短时间里连接太多次了，过几分钟再试。',
    blocked: 'TikTok 拒绝了连接，过几分钟再试。',
    network: '连不上 TikTok。检查一下网络。',
    sign: '暂时连不上 TikTok，过几分钟再试。',
    unknown: '没连上 TikTok，再试一次吧。',
    'gave-up': '和 TikTok LIVE 的连接断了，没能自动连回去。点“重新连接”再试一次。',
    'no-name': '还没填 TikTok 用户名。',
    'no-client': '和 TikTok 的连接启动不了。重启 Zanderloop，或者重新安装。',
  },
};

export const getConnectionErrorText = (
  problem: ConnectionProblem,
  username: string,
  language: LanguageCode,
): string =>
  // The replacement is a function because "$&" in a string has a special meaning for `replace`.
  TEXTS[language][problem].replace('{name}', () => `@${username}`);
