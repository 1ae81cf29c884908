/** The phone application shows the client as the application server at VELORA_URL serves it. */
export default {
  appId: 'cl.velora.app',
  appName: 'Velora',
  webDir: 'phone',
  server: {
    url: process.env.VELORA_URL,
    errorPath: 'index.html',
  },
  plugins: {
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}
