/** What colleagues write most, in the order of the palette. Some emojis stand in several categories. */
export const EMOJI_CATEGORIES = [
  ['Frecuentes', '👍 ❤️ 😂 🔥 👏 🎉 💯 ✅ ⭐ 🙏 😊 👋 🤝 💪 🚀 😍'],
  [
    'Caras',
    '😀 😃 😄 😁 😆 😅 🤣 😂 🙂 😉 😊 😇 🥰 😍 🤩 😘 😗 😋 😛 😜 🤪 😝 🤑 🤗 🤔 🤐 😐 😑 😶 😏 😒 🙄 😬 😮 😯 😲 😳 🥺 😢 😭 😱 😤 😡 🤬 😈 💀 😷 🤒 🤕 🤢 😴 💤',
  ],
  ['Gestos', '👍 👎 👌 🤌 ✌️ 🤞 🤟 🤘 🤙 👈 👉 👆 👇 ☝️ ✋ 🤚 🖐️ ✊ 👊 🤛 🤜 👏 🙌 🤝 🙏 💪 🫶'],
  ['Objetos', '💼 📱 💻 ⌨️ 🖥️ 📷 🔧 🔨 📌 📎 ✂️ 📝 📋 📁 📊 📈 💰 💳 🏷️ 📦 🔑 🔒 🔓 📞 📧 🕐'],
  ['Símbolos', '✅ ❌ ⚠️ ❗ ❓ 💯 🔴 🟢 🔵 🟡 ⭐ 🌟 💫 🏆 🎯 🚀 🔥 💡 🎉 🎊 ♻️ 🔔 🔕 📣 🏷️'],
].map(([label, emojis]) => ({ label: label!, emojis: emojis!.split(' ') }))

export const QUICK_REACTIONS = ['👍', '❤️', '😂', '🔥', '😢', '👏']
